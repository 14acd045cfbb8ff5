using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>A car that traffic may use, as registered by content.</summary>
public struct TrafficTemplateData
{
    public int ModelIndex;
    public Entity TemplateEntity;
    public float Weight;
}

/// <summary>The entity type for which the car is registered.</summary>
public record struct TrafficTemplateSort
{
    public EntityType TrafficEntityType;
}

public sealed partial class TrafficSpawnerSystem
{
    /// <summary>What the spawner needs to know about a template. Lengths in metres.</summary>
    public struct TemplateEntityData
    {
        public Entity TemplateEntity;
        public Bounds Bounds;
        public TrafficGroupType TrafficGroup;
        public float Weight;

        /// <summary>Whether the car can be picked at random.</summary>
        public bool AvailableForSpawnByDefault;

        /// <summary>Height of the car's origin above the road.</summary>
        public float OffsetY;

        /// <summary>Total length of the trailers.</summary>
        public float AdditionalOffset;
        public readonly float AdditionalOffsetHalf => AdditionalOffset / 2;

        /// <summary>Half the length of the car with its trailers.</summary>
        public readonly float TotalHalfLength => Bounds.Extents.Z + AdditionalOffsetHalf;
    }

    /// <summary>The cars from which the spawner chooses, by model.</summary>
    sealed class TemplateTable
    {
        readonly OrderedDictionary<int, TemplateEntityData> templates = [];

        public int Count => templates.Count;
        public float SumSpawnWeight { get; private set; }

        public bool TryGet(int model, out TemplateEntityData template) => templates.TryGetValue(model, out template);

        /// <summary>Reads the templates that are registered for a type of cars.</summary>
        public void Fill(EntityManager entities, EntityType entityType)
        {
            templates.Clear();
            SumSpawnWeight = 0;
            var registered = entities.Query()
                .All<TrafficTemplateData>()
                .Valued(new TrafficTemplateSort { TrafficEntityType = entityType }).WithTemplates().ToArray();
            if (registered.Length == 0)
                Log.Error(
                    $"TrafficSpawner. Preset with entity type {entityType} not found. Make sure you have assigned a preset to the TrafficCarEntityPoolBakerRef on the main scene & subscene.");
            var wantsObstacles = entities.HasSingleton<TrafficSettingsConfigBlobReference>()
                && entities.Singleton<TrafficSettingsConfigBlobReference>().Reference.HasNavMeshObstacle;
            foreach (var entry in registered)
            {
                var data = entities.Read<TrafficTemplateData>(entry);
                var model = entities.Read<CarModelComponent>(data.TemplateEntity).Value;
                if (wantsObstacles && !entities.Has<NavMeshObstacleData>(data.TemplateEntity))
                    Log.Info(
                        $"TrafficSpawnerSystem.Initialize. HasNavMeshObstacle is enabled, but CarModel {model} doesn't have NavMeshObstacleAuthoring component.");
                SumSpawnWeight += data.Weight;
                if (!templates.TryAdd(model, Describe(entities, data)))
                    Log.Error(
                        $"TrafficSpawner. Car '{model}' already added to spawner dictionary! Make sure that the traffic pool doesn't have any duplicate ID vehicle entries.");
            }
        }

        /// <summary>
        /// Returns the model at a number between 0 and the sum of all weights; -1 if there is none, or if it can't be picked at random.
        /// </summary>
        public int Pick(float drawn)
        {
            var pick = new WeightedPick(drawn);
            foreach (var (model, template) in templates)
                if (pick.Takes(template.Weight))
                    return template.AvailableForSpawnByDefault ? model : -1;
            return -1;
        }

        /// <summary>Whether a car that can be picked at random may use the path.</summary>
        public bool HasCarFor(in PathData path)
        {
            foreach (var (_, template) in templates)
                if (template.AvailableForSpawnByDefault && path.IsAvailable(template.TrafficGroup))
                    return true;
            return false;
        }

        static TemplateEntityData Describe(EntityManager entities, TrafficTemplateData data)
        {
            var template = data.TemplateEntity;
            return new TemplateEntityData
            {
                TemplateEntity = template,
                Bounds = entities.Read<BoundsComponent>(template).Bounds,
                TrafficGroup = entities.Read<TrafficTypeComponent>(template).TrafficGroup,
                Weight = data.Weight,
                AvailableForSpawnByDefault = entities.Has<TrafficDefaultTag>(template),
                OffsetY = entities.Read<TrafficSettingsComponent>(template).OffsetY,
                AdditionalOffset = TrailerLength(entities, template),
            };
        }

        static float TrailerLength(EntityManager entities, Entity template)
        {
            float length = 0;
            if (entities.Has<LongVehicleTag>(template) || !entities.TryRead(template, out TrailerOwnerComponent owner)
                || !entities.TryRead<DynamicBuffer<TrafficTrailerElement>>(owner.TrailerEntity, out var trailers))
                return length;
            foreach (var trailer in trailers)
                if (entities.TryRead(trailer.Entity, out BoundsComponent bounds))
                    length += bounds.Size.Z;
            return length;
        }
    }
}
