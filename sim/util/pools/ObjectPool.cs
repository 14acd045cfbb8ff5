namespace Streethaul.Sim;

/// <summary>Keeps the unused copies of one template. The copy that was returned last is reused first.</summary>
public class ObjectPool : SceneComponent
{
    static readonly Vector3 parkingPlace = new(0, 0, -1000);

    readonly Stack<SceneObject> stack = new();

    public Template? template;

    /// <summary>The parent of unused copies. The pool sets it to itself when it starts.</summary>
    public Transform? Parent;

    /// <summary>How many copies are created when the pool starts.</summary>
    public int preInstantiateCount;

    /// <summary>Whether a new copy is created when the pool is empty.</summary>
    public bool autoExtend;

    protected override void FirstFrame()
    {
        Parent = Transform;
        for (var i = 0; i < preInstantiateCount; i++)
            Push(CreateNewObject());
    }

    /// <summary>Puts a copy into the pool. It must have a <see cref="PoolableObjectInfo"/>.</summary>
    public virtual void Push(SceneObject o)
    {
        o.Get<PoolableObjectInfo>()!.inPool = true;
        if (o.Get<PoolableObject>() is { } counted)
            counted.isAvailableForPooling = true;
        PushObject(o);
        o.Transform.Position = parkingPlace;
        o.Transform.SetParent(Parent ?? PoolManager.Instance?.PoolObjectsRoot);
        o.SetActive(false);
    }

    /// <summary>Returns an active copy, whose position the caller must set. Returns null if the pool is empty and doesn't grow.</summary>
    public virtual SceneObject? Pop(Action<SceneObject>? action = null)
    {
        if (GetObjectsCount() == 0 && !autoExtend)
            return null;
        var o = GetObjectsCount() > 0 ? PopObject() : CreateNewObject();
        o.SetActive(true);
        o.Get<PoolableObjectInfo>()!.inPool = false;
        if (o.Get<PoolableObject>() is { } counted)
        {
            counted.isAvailableForPooling = false;
            counted.usageCount++;
        }
        action?.Invoke(o);
        return o;
    }

    public virtual int GetObjectsCount() => stack.Count;
    public int GetStackLenght() => GetObjectsCount();

    /// <summary>Takes out a copy as it is, inactive, so that it can be destroyed.</summary>
    public SceneObject PopObjectForUnload() => PopObject();

    protected virtual void PushObject(SceneObject o) => stack.Push(o);
    protected virtual SceneObject PopObject() => stack.Pop();

    protected virtual SceneObject CreateNewObject()
    {
        if (template is null)
            throw new InvalidOperationException("Missing template in pool : " + Object.Name);
        var copy = Object.Scene.Create(template);
        copy.GetOrAdd<PoolableObjectInfo>().poolReference = this;
        return copy;
    }
}

/// <summary>Links a copy to its pool.</summary>
public class PoolableObjectInfo : Component
{
    public ObjectPool? poolReference;
    public bool inPool;

    /// <summary>Returns null if the copy has no pool, or the pool is destroyed.</summary>
    public ObjectPool? GetPool() => poolReference.Exists() ? poolReference : null;

    /// <summary>Does nothing if the copy is already in its pool, or the pool is destroyed.</summary>
    public void ReturnToPool()
    {
        if (poolReference.Exists() && !inPool)
            poolReference.Push(Object);
    }
}
