namespace Streethaul.Sim;

// What an entity knows of the scene object that shows it. Only the main thread may look inside.

/// <summary>The scene object that stands for the entity; null for none.</summary>
public struct SceneObjectRef(SceneObject? value)
{
    public SceneObject? Value = value;

    public readonly SceneObject? GetValue() => Value.Exists() ? Value : null;
}

/// <summary>Where the entity's scene object stands. Disabled, the two go separate ways.</summary>
public struct TransformRef(Transform? value)
{
    public Transform? Value = value;

    public TransformRef(SceneObject o) : this(o.Transform) { }

    /// <summary>Null once the scene object is gone.</summary>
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
