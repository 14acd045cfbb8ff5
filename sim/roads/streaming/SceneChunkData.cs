namespace Streethaul.Sim.Roads;

/// <summary>A square of the ground, with the objects on it.</summary>
public sealed class SceneChunkData
{
    // Smallest and largest position of the objects, on the ground.
    public Vector3 MinPosition = new(float.MaxValue, 0, float.MaxValue);
    public Vector3 MaxPosition = new(float.MinValue, 0, float.MinValue);
    public readonly List<ChunkObjectData> ChunkObjects = [];

    public Vector3 ChunkPosition => (MinPosition + MaxPosition) / 2;
}

public sealed record ChunkObjectData(SceneObject SourceObject)
{
    public IReadOnlyList<MeshRenderer> RelatedMeshRenders { get; } = [.. SourceObject.GetInChildren<MeshRenderer>()];
}
