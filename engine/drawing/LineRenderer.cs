using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Shows a flat ribbon along points in its object's space.</summary>
public class LineRenderer : MeshRenderer
{
    public Vector3[] Points = [];
    public float Width = 1;

    /// <summary>The last point is joined to the first.</summary>
    public bool IsClosed;

    /// <summary>Multiplies the width along the line, from 0 at its start to 1 at its end. Null keeps it even.</summary>
    public Curve? WidthCurve;
    public Color Color = Color.White;

    /// <summary>Builds the ribbon anew; call it after changing points, width or colour.</summary>
    public void Rebuild()
    {
        var ribbon = Mesh ?? new Mesh { Name = "Line" };
        Ribbon.Fill(ribbon, IsClosed ? ClosedPoints() : Points, Width, WidthCurve);
        ribbon.Colors = new Color[ribbon.Positions.Length];
        Array.Fill(ribbon.Colors, Color);
        ribbon.Changed();
        Mesh = ribbon;
    }

    /// <summary>Begins and ends in the middle of a side, so that the corner at the first point is mitred like the others.</summary>
    Vector3[] ClosedPoints()
    {
        if (Points.Length < 3)
            return Points;
        var seam = (Points[^1] + Points[0]) / 2;
        return [seam, .. Points, seam];
    }
}
