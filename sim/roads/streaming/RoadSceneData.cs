namespace Streethaul.Sim.Roads;

/// <summary>The scene with the authored roads. Only one entity has this.</summary>
public struct RoadSceneData
{
    public Guid Hash128;
}

/// <summary>The position of a section of the road scene. Each section has its own entity with this.</summary>
public struct RoadSectionData
{
    public int SegmentHash;
    public int SectionIndex;
    public Vector3 Position;
}

public sealed class RoadSceneAuthoring : SceneComponent
{
    /// <summary>Distinguishes the scene from others.</summary>
    public Guid Id { get; set; } = new("9f0d4a5e-6d0c-4c0e-9d8b-3f1c6f5b7a21");
}

sealed class RoadSceneBaker : Baker<RoadSceneAuthoring>
{
    protected override void Bake(RoadSceneAuthoring authored) =>
        AddComponent(CreateAdditionalEntity(), new RoadSceneData { Hash128 = authored.Id });
}
