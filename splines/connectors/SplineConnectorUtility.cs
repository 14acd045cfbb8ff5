/*
 * Searches a set of connectors one by one, by distance from a world position. Connectors that fail
 * the Exists check are passed over, and null means that none was near enough.
 */
using System.Numerics;

namespace Streethaul.Splines;

public static class SplineConnectorUtility
{
    const float outOfReach = 999999;

    public static SplineConnector? GetClosest(Vector3 worldPoint, HashSet<SplineConnector> connectors)
    {
        SplineConnector? closest = null;
        var best = outOfReach;
        foreach (var connector in connectors)
        {
            // The strict comparison keeps the first of two equally distant connectors, and also
            // rejects a NaN distance.
            if (!connector.Exists() || Vector3.Distance(connector.Transform.Position, worldPoint) is var distance && !(distance < best))
                continue;
            closest = connector;
            best = distance;
        }
        return closest;
    }

    /// <summary>
    /// Returns the first match in the set's order, which needn't be the nearest. An epsilon of 0
    /// finds nothing.
    /// </summary>
    public static SplineConnector? GetFirstConnectorAtPoint(Vector3 worldPoint, HashSet<SplineConnector> connectors, float epsilon)
    {
        foreach (var connector in connectors)
            if (connector.Exists() && Vector3.Distance(connector.Transform.Position, worldPoint) < epsilon)
                return connector;
        return null;
    }
}
