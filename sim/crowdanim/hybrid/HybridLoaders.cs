using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.CrowdAnim;

/// <summary>Gives pedestrians scene objects from a factory.</summary>
public abstract class HybridLoader : BeginSimulationSystemBase
{
    /// <summary>
    /// Least number of seconds between two changes of a pedestrian's scene object, so that he doesn't flicker at the edge of the view.
    /// </summary>
    public const float LoadSkinFrequency = 0.4f;

    readonly List<Entity> due = [];
    Query people = null!;
    IHybridSkinFactory factory = null!;

    public void Initialize(IHybridSkinFactory hybridSkinFactory)
    {
        factory = hybridSkinFactory;
        Enabled = true;
    }

    protected abstract Query Choose(Query people);

    /// <summary>Marks the pedestrian as done, even if the factory had no object left.</summary>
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
        DueChanges.Collect(people, (float)World.Time.ElapsedTime, LoadSkinFrequency, due);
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
        PedestrianSceneObject.Follow(GetCommandBuffer(), Entities, person);
        Mark(person, o);
    }
}

/// <summary>Gives pedestrians a scene object that shows them.</summary>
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

/// <summary>Gives pedestrians a plain scene object for collisions. They keep their crowd skins.</summary>
public abstract class HybridShapeLoader : HybridLoader
{
    protected override void Mark(Entity person, SceneObject? o) => GetCommandBuffer().SetEnabled<HybridShapeTag>(person, true);
}

/// <summary>Gives scene objects to pedestrians who come into view.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class LoadHybridSkinSystem : HybridSkinLoader
{
    protected override Query Choose(Query people) => people.Off<HasSkinTag>().All<HybridLegacySkinTag, InViewOfCameraTag>();
}

/// <summary>Gives scene objects to all pedestrians, whether they are in view or not.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class LoadAlwaysHybridSkinSystem : HybridSkinLoader
{
    protected override Query Choose(Query people) => people.Off<HasSkinTag>().Present<DisableUnloadSkinTag>();
}

/// <summary>Gives plain scene objects to pedestrians who come into view.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class LoadHybridShapeSystem : HybridShapeLoader
{
    protected override Query Choose(Query people) => people.Off<HybridShapeTag>().All<InViewOfCameraTag>();
}

/// <summary>Gives plain scene objects to all pedestrians, whether they are in view or not.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class LoadAlwaysHybridShapeSystem : HybridShapeLoader
{
    protected override Query Choose(Query people) => people.Off<HybridShapeTag>().Present<DisableUnloadSkinTag>();
}
