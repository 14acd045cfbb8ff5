namespace Streethaul.Sim.Samples.Demos;

static class ChildrenOfTransform
{
    /// <summary>At once, so that new ones needn't find room beside them.</summary>
    public static void DestroyChildren(this Transform parent)
    {
        foreach (Transform child in parent.Children.ToArray())
            child.Object.DestroyNow();
    }
}
