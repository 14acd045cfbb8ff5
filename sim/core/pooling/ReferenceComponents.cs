namespace Streethaul.Sim;

// References from an entity to its scene object. Only the main thread may use them.

/// <summary>The entity's scene object, or null.</summary>
public struct SceneObjectRef(SceneObject? value)
{
    public SceneObject? Value = value;

    public readonly SceneObject? GetValue() => Value.Exists() ? Value : null;
}

/// <summary>The transform of the entity's scene object. While disabled, the two transforms aren't synchronised.</summary>
public struct TransformRef(Transform? value)
{
    public Transform? Value = value;

    public TransformRef(SceneObject o) : this(o.Transform) { }

    /// <summary>Null if the scene object is destroyed.</summary>
    public readonly Transform? GetValue() => Value is { Object.IsDestroyed: false } ? Value : null;
}

public struct AnimatorRef
{
    public Animator? Value;
}

public struct RigidBodyRef
{
    public Body? Value;
}

public struct ParticleRef
{
    public Particles? Value;
}
