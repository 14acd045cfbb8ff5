namespace Streethaul.Sim.Roads;

/// <summary>A square of the ground, with the objects on it.</summary>
public sealed class SceneChunkData
{
    /// <summary>Smallest x and z of all objects.</summary>
    public Vector3 MinPosition = new(float.MaxValue, 0, float.MaxValue);

    /// <summary>Largest x and z of all objects.</summary>
    public Vector3 MaxPosition = new(float.MinValue, 0, float.MinValue);
    public readonly List<ChunkObjectData> ChunkObjects = [];

    public Vector3 ChunkPosition => (MinPosition + MaxPosition) / 2;
}

public sealed record ChunkObjectData(SceneObject SourceObject)
{
    public IReadOnlyList<MeshRenderer> RelatedMeshRenders { get; } = [.. SourceObject.GetInChildren<MeshRenderer>()];
}
