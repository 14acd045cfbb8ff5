using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Draws a flat ribbon along points, which are given in its object's space.</summary>
public class LineRenderer : MeshRenderer
{
    public Vector3[] Points = [];
    public float Width = 1;

    /// <summary>Whether the last point is connected to the first.</summary>
    public bool IsClosed;

    /// <summary>A factor for the width, from time 0 at the start of the line to 1 at its end. Null means a constant width.</summary>
    public Curve? WidthCurve;
    public Color Color = Color.White;

    /// <summary>Builds the ribbon again. Call it after changing points, width or colour.</summary>
    public void Rebuild()
    {
        var ribbon = Mesh ?? new Mesh { Name = "Line" };
        Ribbon.Fill(ribbon, IsClosed ? ClosedPoints() : Points, Width, WidthCurve);
        ribbon.Colors = new Color[ribbon.Positions.Length];
        Array.Fill(ribbon.Colors, Color);
        ribbon.Changed();
        Mesh = ribbon;
    }

    /// <summary>Starts and ends in the middle of a side, so that the corner at the first point looks like the others.</summary>
    Vector3[] ClosedPoints()
    {
        if (Points.Length < 3)
            return Points;
        var seam = (Points[^1] + Points[0]) / 2;
        return [seam, .. Points, seam];
    }
}
