namespace Streethaul.Tiles;

/// <summary>Accepts polygons of at least <paramref name="minArea"/> square metres.</summary>
public sealed class AreaGreaterThan<T>(float minArea) : FeatureCondition where T : Polygon
{
    public override bool Check(Feature? input) => input is T polygon && polygon.area >= minArea;
}

/// <summary>Accepts lines that are at least <paramref name="minDistance"/> metres long.</summary>
public sealed class DistanceGreaterThan<T>(float minDistance) : FeatureCondition where T : Line
{
    public override bool Check(Feature? input) => input is T line && line.distance >= minDistance;
}
