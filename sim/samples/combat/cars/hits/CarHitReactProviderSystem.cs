using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Prepares slots for hit meshes. A car model has as many slots as cars of this model can wobble at the same time, and each hit takes a
/// free one. <see cref="Initialize"/> prepares them once; the system does nothing in the frames.
/// </summary>
[CreatedOnRequest]
[RunsIn<InitializationSystemGroup>(OrderFirst = true)]
public sealed class CarHitReactProviderSystem : EntitySystem
{
    /// <summary>
    /// The slots of all car models. The slots of a model lie side by side, in the order of the models' local indexes. One entity has this
    /// component, in a world in which cars wobble.
    /// </summary>
    public struct Singleton
    {
        // One entry for each slot; null if the model has no mesh of its own.
        public Material?[] BatchMaterials;
        public Mesh?[] BatchMeshes;

        /// <summary>The slots in use. Only the main thread may change them.</summary>
        public HashSet<int> TakenIndexes;
        public Entity TemplateEntity;
    }

    protected override void OnCreate() => Enabled = false;

    protected override void OnUpdate() { }

    /// <summary>Finds the template of the hit meshes, after it was baked.</summary>
    public Query GetTemplateQuery() => Entities.Query().All<HitReactionVehicleBodyTemplate>().WithTemplates();

    public void Initialize()
    {
        var configs = Entities.Query().All<CarHitReactionConfigReference>().Single();
        if (Entities.Read<HitReactionMaterialData>(configs).Material is not { } material)
        {
            Log.Error("CarHitReactProviderSystem. HitReaction material is null");
            return;
        }
        var poolSize = Entities.Read<CarHitReactionConfigReference>(configs).Config.PoolSize;
        var type = Entities.Singleton<TrafficCommonSettingsConfigBlobReference>().Reference.EntityType;
        var models = Entities.Query().All<TrafficTemplateData>().Valued(new TrafficTemplateSort { TrafficEntityType = type }).ToArray();
        var slots = new Singleton
        {
            BatchMaterials = new Material?[models.Length * poolSize],
            BatchMeshes = new Mesh?[models.Length * poolSize],
            TakenIndexes = new HashSet<int>(models.Length * poolSize),
            TemplateEntity = Entities.Read<HitReactionVehicleBodyTemplate>(GetTemplateQuery().Single()).TemplateEntity,
        };
        foreach (var model in models)
            FillSlots(slots, Entities.Read<TrafficTemplateData>(model).TemplateEntity, poolSize, material);
        Entities.Add(Entities.Create(), slots);
    }

    void FillSlots(in Singleton slots, Entity car, int poolSize, Material material)
    {
        var index = Entities.Read<CarModelComponent>(car).LocalIndex;
        if (index == -1)
            Log.Info($"CarHitReactProviderSystem. HitReaction '{index}' binding not found");
        else if (Entities.TryRead(car, out CarRelatedHullComponent hull) && Entities.TryRead(hull.HullEntity, out MeshInstance body))
        {
            Array.Fill(slots.BatchMaterials, material, index * poolSize, poolSize);
            Array.Fill(slots.BatchMeshes, body.Mesh, index * poolSize, poolSize);
        }
    }
}
