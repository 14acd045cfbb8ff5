/*
 * Sums up a frame's work: triangles count once for each view or shadow view that contains them,
 * but objects only once, and the caller counts the calls.
 */
namespace Streethaul.Desktop;

/// <summary>The amount of drawing in the last frame.</summary>
public readonly record struct DrawingFigures(int DrawCalls, int Triangles, int Objects)
{
    internal static DrawingFigures Of(Picture picture, int calls)
    {
        var triangles = 0;
        foreach (var view in picture.Views)
            triangles += view.Triangles;
        foreach (var view in picture.Shadows)
            triangles += view.Triangles;
        return new DrawingFigures(calls, triangles, picture.Objects.Count);
    }
}
