namespace Streethaul.Visual;

/// <summary>
/// Base of all pools of the city. A pool returns the element that was released last, and creates a new one only if it holds none. If it is
/// full, released elements are destroyed.
/// </summary>
public abstract class Pool<T>(int defaultCapacity, int maximum) where T : class
{
    readonly Stack<T> idle = new(Math.Min(defaultCapacity, maximum));
    readonly HashSet<T> isIdle = [];
    int maximum = maximum;

    /// <summary>Number of elements that exist, in use or in the pool.</summary>
    public int CountAll { get; private set; }

    public virtual T Get()
    {
        if (idle.TryPop(out var element))
            isIdle.Remove(element);
        else
        {
            element = Create();
            CountAll++;
        }
        Prepare(element);
        return element;
    }

    public virtual void Release(T element)
    {
        if (isIdle.Contains(element))
            throw new InvalidOperationException($"{element} was given back to its pool twice.");
        Reset(element);
        if (idle.Count < maximum)
        {
            idle.Push(element);
            isIdle.Add(element);
        }
        else
            Drop(element);
    }

    /// <summary>Creates elements ahead of time, until the pool holds this number or is full.</summary>
    public void Prewarm(int objectCount)
    {
        var made = new List<T>();
        for (var i = 0; i < objectCount; i++)
            made.Add(Get());
        foreach (var element in made)
            Release(element);
    }

    /// <summary>Sets how many elements the pool can hold, and creates the missing ones.</summary>
    public void Fill(int size)
    {
        maximum = size;
        while (idle.Count > maximum)
            DropIdle();
        Prewarm(maximum);
    }

    /// <summary>Destroys the elements that are in the pool. Those in use aren't affected.</summary>
    public void Dispose()
    {
        while (idle.Count > 0)
            DropIdle();
    }

    void DropIdle()
    {
        var element = idle.Pop();
        isIdle.Remove(element);
        Drop(element);
    }

    void Drop(T element)
    {
        CountAll--;
        Destroy(element);
    }

    protected abstract T Create();
    protected virtual void Prepare(T element) { }
    protected virtual void Reset(T element) { }
    protected abstract void Destroy(T element);

    protected static SceneObject Copy(Template template, Transform parent) => parent.Object.Scene.Create(template, parent.Object);
}
