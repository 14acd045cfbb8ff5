namespace Streethaul.Visual;

/// <summary>
/// Base of all pools of the city: hands out what came back last, and makes something new only when nothing is left. Up to a
/// maximum is kept for later.
/// </summary>
public abstract class Pool<T>(int defaultCapacity, int maximum) where T : class
{
    readonly Stack<T> idle = new(Math.Min(defaultCapacity, maximum));
    readonly HashSet<T> isIdle = [];

    /// <summary>Made and not destroyed, in use or not.</summary>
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

    /// <summary>Makes so many ahead of time.</summary>
    public void Prewarm(int objectCount)
    {
        var made = new List<T>();
        for (var i = 0; i < objectCount; i++)
            made.Add(Get());
        foreach (var element in made)
            Release(element);
    }

    /// <summary>What is in use stays with its users.</summary>
    public void Dispose()
    {
        while (idle.TryPop(out var element))
            Drop(element);
        isIdle.Clear();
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
