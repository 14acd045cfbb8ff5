/*
 * LerpAlpha starts a routine that raises the alpha of TargetColor from near 0 to its full value,
 * one step per frame, and then disables the component. Without both PropertyBlock and
 * MeshRenderer, the call does nothing.
 */
using System.Collections;

namespace Streethaul.Visual;

/// <summary>Fades in a mesh on the minimap.</summary>
public sealed class AlphaLerp : SceneComponent
{
    public static readonly PropertyId ColorID = "_Color";

    public PropertyBlock? PropertyBlock;
    public MeshRenderer? MeshRenderer;
    public Color TargetColor;
    public float duration = 0.3f;

    public void LerpAlpha()
    {
        if (PropertyBlock is not null && MeshRenderer.Exists())
            StartRoutine(Fade(PropertyBlock, MeshRenderer));
    }

    IEnumerator Fade(PropertyBlock block, MeshRenderer renderer)
    {
        for (var t = 0f; t < duration;)
        {
            t += Host.Time.Delta;
            // With a duration of 0.3, a t of 0.15 gives half the target alpha. The clamp keeps the
            // last step from overshooting.
            block.SetColor(ColorID, TargetColor.WithAlpha(TargetColor.A * Math.Clamp(t / duration, 0, 1)));
            renderer.Properties = block;
            yield return null;
        }
        Enabled = false;
    }
}
