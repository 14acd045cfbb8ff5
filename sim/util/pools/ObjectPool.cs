namespace Streethaul.Sim;

/// <summary>Keeps the copies of one template that nobody needs at the moment. The one parked last is handed out first.</summary>
public class ObjectPool : SceneComponent
{
    static readonly Vector3 parkingPlace = new(0, 0, -1000);

    readonly Stack<SceneObject> stack = new();

    public Template? template;

    /// <summary>Parked copies lie below it. Set to the pool itself when the pool starts.</summary>
    public Transform? Parent;

    /// <summary>How many copies are made when the pool starts.</summary>
    public int preInstantiateCount;

    /// <summary>Make a new copy when none is parked.</summary>
    public bool autoExtend;

    protected override void FirstFrame()
    {
        Parent = Transform;
        for (var i = 0; i < preInstantiateCount; i++)
            Push(CreateNewObject());
    }

    /// <summary>Parks a copy that carries a <see cref="PoolableObjectInfo"/>.</summary>
    public virtual void Push(SceneObject o)
    {
        o.Get<PoolableObjectInfo>()!.inPool = true;
        PushObject(o);
        o.Transform.Position = parkingPlace;
        o.Transform.SetParent(Parent ?? PoolManager.Instance?.PoolObjectsRoot);
        o.SetActive(false);
    }

    /// <summary>Hands out an active copy, which still lies where it was parked. Null if none is left and the pool doesn't grow.</summary>
    public virtual SceneObject? Pop(Action<SceneObject>? action = null)
    {
        if (GetObjectsCount() == 0 && !autoExtend)
            return null;
        var o = GetObjectsCount() > 0 ? PopObject() : CreateNewObject();
        o.SetActive(true);
        o.Get<PoolableObjectInfo>()!.inPool = false;
        action?.Invoke(o);
        return o;
    }

    public virtual int GetObjectsCount() => stack.Count;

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

/// <summary>On every copy that comes from a pool.</summary>
public class PoolableObjectInfo : Component
{
    public ObjectPool? poolReference;
    public bool inPool;

    /// <summary>Does nothing for a copy that is parked already, or whose pool is gone.</summary>
    public void ReturnToPool()
    {
        if (poolReference.Exists() && !inPool)
            poolReference.Push(Object);
    }
}
