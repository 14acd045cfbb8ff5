namespace Streethaul.Sim.Samples.Demos;

static class TransformChildren
{
    /// <summary>
    /// Destroys the children at once. If they remained until the end of the frame, new children would be laid out beside them.
    /// </summary>
    public static void DestroyChildren(this Transform parent)
    {
        foreach (var child in parent.Children.ToArray())
            child.Object.DestroyNow();
    }
}
