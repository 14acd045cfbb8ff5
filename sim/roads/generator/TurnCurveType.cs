namespace Streethaul.Sim.Roads;

/// <summary>The curve of a turn: BezierCube has three control points, BezierQuad four.</summary>
public enum TurnCurveType
{
    BezierCube = 0,
    BezierQuad = 1,
}
