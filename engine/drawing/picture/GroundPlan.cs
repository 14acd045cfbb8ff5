using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// What is paved or built on round the camera, seen from above. Streets and forecourts are made without knowing of each other and leave
/// slivers of lawn between them; with this plan the lawn itself can tell where it is too narrow to be one.
/// </summary>
public sealed class GroundPlan
{
    /// <summary>Metres along a side.</summary>
    public const int Size = 320;

    const float Stride = 16, Above = 400;

    /// <summary>Seconds after which it is drawn again for what was built meanwhile.</summary>
    const double KeptFor = 1;

    double drawnAt = double.NegativeInfinity;

    public View View { get; } = new() { IsOrthographic = true, Rotation = Rotations.Look(-Vector3.UnitY, Vector3.UnitZ) };

    /// <summary>Only then does <see cref="View"/> hold this frame's runs; otherwise the renderer keeps what it has.</summary>
    public bool IsNew { get; private set; }

    internal static bool Shows(Material material) =>
        material.Shader == Shaders.Street || material.Shader == Shaders.Facade || material.Shader == Shaders.Hall;

    /// <summary>It moves by whole metres, so that the edges it makes stand still.</summary>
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
