using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.CrowdAnim;

/// <summary>Gives people scene objects from a factory.</summary>
public abstract class HybridLoader : BeginSimulationSystemBase
{
    /// <summary>
    /// Seconds at least between two changes of one person's scene object, so that nobody flickers at the edge of the view.
    /// </summary>
    public const float LoadSkinFrequency = 0.4f;

    /// <summary>Served after the loop, because scene objects that wake may change entities.</summary>
    readonly List<Entity> due = [];
    Query people = null!;
    IHybridSkinFactory factory = null!;

    public void Initialize(IHybridSkinFactory hybridSkinFactory)
    {
        factory = hybridSkinFactory;
        Enabled = true;
    }

    protected abstract Query Choose(Query people);

    /// <summary>Notes that the person has what he was to get, also when the factory had none left.</summary>
    protected abstract void Mark(Entity person, SceneObject? o);

    protected override void OnCreate()
    {
        base.OnCreate();
        people = Choose(Entities.Query()
            .All<AliveTag>()
            .Present<LocalTransform, DestinationComponent>()
            .Present<PedestrianCommonSettings>()
            .None<CustomSkinTag>());
        RunsOnlyWith(people);
        Enabled = false;
    }

    protected override void OnUpdate()
    {
        float now = (float)World.Time.ElapsedTime;
        due.Clear();
        foreach (var chunk in people)
        {
            var settings = chunk.Write<PedestrianCommonSettings>();
            foreach (int i in chunk)
            {
                if (now - settings[i].LoadSkinTimestamp < LoadSkinFrequency)
                    continue;
                settings[i].LoadSkinTimestamp = now;
                due.Add(chunk.Entities[i]);
            }
        }
        foreach (var person in due)
            Load(person);
    }

    void Load(Entity person)
    {
        var o = factory.Get(Entities.Read<PedestrianCommonSettings>(person).SkinIndex);
        if (o is not null)
        {
            var place = Entities.Read<LocalTransform>(person);
            o.Transform.Place(place.Position, place.Rotation);
            o.Get<NpcHybridEntityRef>()?.Initialize(person, Entities);
            HybridEntityUtils.SetEntity(GetCommandBuffer(), o, person, enableTransform: true);
        }
        GetCommandBuffer().SetEnabled<CopyTransformToSceneObject>(person, true);
        GetCommandBuffer().Set(person, new WorldEntitySharedType(EntityWorldType.HybridEntity));
        Mark(person, o);
    }
}

/// <summary>Gives them an animated look.</summary>
public abstract class HybridSkinLoader : HybridLoader
{
    protected override void Mark(Entity person, SceneObject? o)
    {
        if (o?.Get<PedestrianEntityRef>() is { } link)
        {
            GetCommandBuffer().Set(person, new AnimatorRef { Value = link.Animator });
            GetCommandBuffer().SetEnabled<AnimatorRef>(person, true);
        }
        GetCommandBuffer().SetEnabled<HasSkinTag>(person, true);
        GetCommandBuffer().SetEnabled<MovementStateChangedEventTag>(person, true);
    }
}

/// <summary>Gives them a shape that things can touch. They keep their own look.</summary>
public abstract class HybridShapeLoader : HybridLoader
{
    protected override void Mark(Entity person, SceneObject? o) => GetCommandBuffer().SetEnabled<HybridShapeTag>(person, true);
}

/// <summary>For people who come into view.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class LoadHybridSkinSystem : HybridSkinLoader
{
    protected override Query Choose(Query people) => people.Off<HasSkinTag>().All<HybridLegacySkinTag, InViewOfCameraTag>();
}

/// <summary>For people wherever they are.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class LoadAlwaysHybridSkinSystem : HybridSkinLoader
{
    protected override Query Choose(Query people) => people.Off<HasSkinTag>().Present<DisableUnloadSkinTag>();
}

/// <summary>For people who come into view.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class LoadHybridShapeSystem : HybridShapeLoader
{
    protected override Query Choose(Query people) => people.Off<HybridShapeTag>().All<InViewOfCameraTag>();
}

/// <summary>For people wherever they are.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class LoadAlwaysHybridShapeSystem : HybridShapeLoader
{
    protected override Query Choose(Query people) => people.Off<HybridShapeTag>().Present<DisableUnloadSkinTag>();
}
