using System.Numerics;

namespace Streethaul.Engine;

/// <summary>A mesh whose tree a worker is building.</summary>
sealed class MeshInWork : IColliderEntry
{
    /// <summary>
    /// After so many steps the physics world waits for the worker: the ground must not depend on how busy the machine is.
    /// </summary>
    const int StepsOfGrace = 2;

    readonly Task<CollisionMesh> building;
    readonly int dueStep;

    public MeshInWork(MeshCollider collider, Mesh mesh, Matrix4x4 turnAndScale, int step)
    {
        Collider = collider;
        dueStep = step == 0 ? 0 : step + StepsOfGrace;
        var positions = mesh.Positions;
        var triangles = mesh.Triangles;
        building = Workers.Run(() => CollisionMesh.Build(positions, triangles, turnAndScale));
    }

    public MeshCollider Collider { get; }
    public bool IsDropped { get; private set; }

    public bool IsReady(int step) => building.IsCompleted || step >= dueStep;

    public CollisionMesh Take() => building.GetAwaiter().GetResult();

    public void Remove() => IsDropped = true;

    /// <summary>The mesh is placed by its transform when it is finished.</summary>
    public void Shift(Vector3 by) { }
}
