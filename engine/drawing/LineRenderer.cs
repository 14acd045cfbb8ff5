using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Shows a flat ribbon along points in its object's space.</summary>
public class LineRenderer : MeshRenderer
{
    public Vector3[] Points = [];
    public float Width = 1;

    /// <summary>Multiplies the width along the line, from 0 at its start to 1 at its end. Null keeps it even.</summary>
    public Curve? WidthCurve;
    public Color Color = Color.White;

    /// <summary>Builds the ribbon anew; call it after changing points, width or colour.</summary>
    public void Rebuild()
    {
        var ribbon = Mesh ?? new Mesh { Name = "Line" };
        Ribbon.Fill(ribbon, Points, Width, WidthCurve);
        ribbon.Colors = new Color[ribbon.Positions.Length];
        Array.Fill(ribbon.Colors, Color);
        ribbon.Changed();
        Mesh = ribbon;
    }
}
