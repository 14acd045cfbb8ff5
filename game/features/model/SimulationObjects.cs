namespace Streethaul.Features;

/// <summary>Base of classes that hold the components of a pooled scene object, so that these needn't be looked up.</summary>
public abstract class SimulationObject;

public class ProceduralMeshObject(SceneObject o) : SimulationObject
{
    /// <summary>The mesh that is shown now; null if none is.</summary>
    public Mesh? mesh;
    public readonly Transform meshTransform = o.Transform;
    public readonly MeshRenderer meshRenderer = o.Get<MeshRenderer>()!;

    /// <summary>Shows a mesh, and sets the object's name, parent and position.</summary>
    public void Show(Mesh shown, string name, Transform parent, System.Numerics.Vector3 position)
    {
        var o = meshTransform.Object;
        if (o.Name != name)
            o.Name = name;
        meshTransform.SetParent(parent);
        meshTransform.Position = position;
        meshRenderer.Mesh = mesh = shown;
    }
}

public sealed class ProceduralCollisionObject(SceneObject o) : ProceduralMeshObject(o)
{
    public readonly MeshCollider meshCollider = o.Get<MeshCollider>()!;
}

public sealed class ProceduralBoxCollisionObject(SceneObject o) : ProceduralMeshObject(o)
{
    public readonly BoxCollider boxCollider = o.Get<BoxCollider>()!;
}

public sealed class ProceduralTextMeshObject(SceneObject o) : SimulationObject
{
    public readonly Transform _transform = o.Transform;
    public readonly WorldText _textMesh = o.Get<WorldText>()!;
}
