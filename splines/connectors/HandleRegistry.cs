namespace Streethaul.Splines;

/// <summary>All splines and connectors that exist in the running game, to be searched by others.</summary>
public static class HandleRegistry
{
    /// <summary>The splines and connectors of one host.</summary>
    internal sealed class Sets
    {
        public readonly HashSet<Spline> Splines = [];
        public readonly HashSet<SplineConnector> Connectors = [];
    }

    static readonly Sets none = new();

    static Sets Current => Host.Current?.ServiceOrNew<Sets>() ?? none;

    public static void AddSpline(Spline spline) => Current.Splines.Add(spline);
    public static void RemoveSpline(Spline spline) => Current.Splines.Remove(spline);
    public static bool ContainsSpline(Spline spline) => Current.Splines.Contains(spline);
    public static void AddSplineConnector(SplineConnector connector) => Current.Connectors.Add(connector);
    public static void RemoveSplineConnector(SplineConnector connector) => Current.Connectors.Remove(connector);

    /// <summary>Returns the sets themselves, not copies.</summary>
    public static HashSet<Spline> GetSplinesUnsafe => Current.Splines;
    public static HashSet<SplineConnector> GetSplineConnectorsUnsafe => Current.Connectors;

    /// <summary>Adds the splines to the list.</summary>
    public static void GetSplines(List<Spline> result) => result.AddRange(Current.Splines);
    public static void GetSplineConnectors(List<SplineConnector> result) => result.AddRange(Current.Connectors);

    public static float GetTotalLengthOfAllSplines()
    {
        var length = 0f;
        foreach (var spline in Current.Splines)
            length += spline.Length;
        return length;
    }
}
