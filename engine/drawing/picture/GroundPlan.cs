using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// A map of everything that is paved or built round the camera, seen from above. Streets and paved areas are created independently and
/// leave narrow strips between them. The shader for lawns uses this map to leave out lawn that is too narrow.
/// </summary>
public sealed class GroundPlan
{
    /// <summary>The width of the map in metres.</summary>
    public const int Size = 320;

    const float Above = 400; // metres of height from which the map is drawn

    /// <summary>The map is drawn again when the camera has moved this far, in metres.</summary>
    const float Stride = 16;

    /// <summary>The seconds after which the map is drawn again, to include what has been built meanwhile.</summary>
    const double KeptFor = 1;

    double drawnAt = double.NegativeInfinity;

    public View View { get; } = new() { IsOrthographic = true, Rotation = Rotations.Look(-Vector3.UnitY, Vector3.UnitZ) };

    /// <summary>Whether <see cref="View"/> was filled in this frame. If not, the renderer keeps the last map.</summary>
    public bool IsNew { get; private set; }

    internal static bool Shows(Material material) =>
        material.Shader == Shaders.Street || material.Shader == Shaders.Facade || material.Shader == Shaders.Hall;

    /// <summary>Moves the map with the camera, always by whole metres. Otherwise the edges of the lawn would flicker.</summary>
    internal void Follow(View? camera, double now, bool hasNewStreets)
    {
        IsNew = camera is { IsOrthographic: false }
            && (hasNewStreets || Math.Abs(now - drawnAt) > KeptFor || Vector3.Distance(camera.Eye with { Y = Above }, View.Eye) > Stride)
            && HasLawn(camera);
        if (!IsNew)
            return;
        drawnAt = now;
        View.Runs.Clear();
        View.Triangles = 0;
        View.Eye = Vector3.Round(camera!.Eye with { Y = Above });
        View.Matrix = Projection.View(View.Eye, View.Rotation);
        View.Projection = Projection.Orthographic(Size / 2, Size / 2, 0, Above + 1);
        View.ViewProjection = View.Matrix * View.Projection;
    }

    static bool HasLawn(View camera) => camera.Runs.Exists(static run => run.Batch.Material.Shader == Shaders.Area);
}
