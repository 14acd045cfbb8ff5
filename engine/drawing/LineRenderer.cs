using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Shows a flat ribbon along points in its object's space.</summary>
public class LineRenderer : MeshRenderer
{
    public Vector3[] Points = [];
    public float Width = 1;
    public Color Color = Color.White;

    /// <summary>Builds the ribbon anew; call it after changing points, width or colour.</summary>
    public void Rebuild()
    {
        var ribbon = Mesh ?? new Mesh { Name = "Line" };
        Ribbon.Fill(ribbon, Points, Width);
        ribbon.Colors = new Color[ribbon.Positions.Length];
        Array.Fill(ribbon.Colors, Color);
        ribbon.Changed();
        Mesh = ribbon;
    }
}
