namespace Streethaul.Engine;

/// <summary>
/// Creates several objects together. Their components wake only when all objects are complete, those with the lowest Order first.
/// </summary>
sealed class ObjectBuilds
{
    readonly List<SceneObject> made = [];
    int depth;

    public bool IsRunning => depth > 0;

    public void Add(SceneObject o) => made.Add(o);

    public void Run(Action build)
    {
        depth++;
        try
        {
            build();
        }
        finally
        {
            depth--;
        }
        if (depth > 0)
            return;
        var complete = made.ToArray();
        made.Clear();
        foreach (var o in complete)
            o.IsBeingBuilt = false;
        foreach (var component in complete.SelectMany(o => o.Components).OfType<SceneComponent>().OrderBy(c => c.Order).ToArray())
            if (!component.IsDestroyed && component.Object.IsActiveInHierarchy)
                component.SwitchOn();
    }
}
