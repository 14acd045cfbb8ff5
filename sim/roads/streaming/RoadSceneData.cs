namespace Streethaul.Sim.Roads;

/// <summary>On one entity of the world: which scene holds the authored roads.</summary>
public struct RoadSceneData
{
    public Guid Hash128;
}

/// <summary>On an entity of its own for each section of the road scene: where the section lies.</summary>
public struct RoadSectionData
{
    public int SegmentHash;
    public int SectionIndex;
    public Vector3 Position;
}

/// <summary>Marks the scene that holds the authored roads.</summary>
public sealed class RoadSceneAuthoring : SceneComponent
{
    /// <summary>Tells the scene from others.</summary>
    public Guid Id { get; set; } = new("9f0d4a5e-6d0c-4c0e-9d8b-3f1c6f5b7a21");
}

sealed class RoadSceneBaker : Baker<RoadSceneAuthoring>
{
    protected override void Bake(RoadSceneAuthoring authored) =>
        AddComponent(CreateAdditionalEntity(), new RoadSceneData { Hash128 = authored.Id });
}
