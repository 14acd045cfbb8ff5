/*
 * Supplies the steps that Pool leaves to derived classes, and empties each mesh when it is
 * released.
 */
namespace Streethaul.Visual;

/// <summary>A pool of empty meshes.</summary>
public sealed class MyMeshPool(int defaultCapacity, int maximum) : Pool<Mesh>(defaultCapacity, maximum)
{
    protected override Mesh Create() => new();
    protected override void Reset(Mesh mesh) => mesh.Clear();
    protected override void Destroy(Mesh mesh) => mesh.Destroy();
}
