/*
 * Decides whether traffic may use a path or one of its waypoints. Overloads that take an index
 * fetch the data from the graph, those that take a TrafficTypeComponent reduce it to its
 * TrafficGroup, and the chain ends where the bits are compared.
 */
using System.Diagnostics.CodeAnalysis;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Roads;

/// <summary>What traffic reads from the road graph. Safe in parallel jobs.</summary>
public static partial class PathGraphExtension
{
    public static bool IsCreated([NotNullWhen(true)] this PathGraphSystem.Singleton? graph) => graph is not null;

    /// <summary>Includes removed paths.</summary>
    public static int Count(this PathGraphSystem.Singleton graph) => graph.allPaths.Count;

    public static bool HasOption(this in PathData pathData, PathOptions option) => pathData.HasOption(option);

    // Whether a car may use a path, or one of its waypoints.

    public static bool IsAvailable(this PathGraphSystem.Singleton graph, int pathIndex, TrafficTypeComponent trafficType) =>
        graph.GetPathData(pathIndex).IsAvailable(trafficType);

    public static bool IsAvailable(this in PathData pathData, TrafficTypeComponent trafficType) =>
        pathData.IsAvailable(trafficType.TrafficGroup);

    /// <summary>
    /// One common bit is enough: a path with the bits 0110 admits 0100 and 1100, but not 1000. If
    /// either side has no bits, the answer is false.
    /// </summary>
    public static bool IsAvailable(this in PathData pathData, TrafficGroupType trafficGroupType) =>
        (pathData.TrafficGroup & trafficGroupType) != 0;

    public static bool IsAvailable(this PathGraphSystem.Singleton graph, int pathIndex, int nodeIndex, TrafficTypeComponent trafficType) =>
        graph.GetPathNodeData(pathIndex, nodeIndex).IsAvailable(trafficType);

    /// <summary>
    /// Looks the waypoint up by the PathIndex in the data, which RemovePath sets to -1.
    /// </summary>
    public static bool IsAvailable(
        this PathGraphSystem.Singleton graph,
        in PathData pathData,
        int nodeIndex,
        TrafficTypeComponent trafficType) =>
        graph.IsAvailable(pathData.PathIndex, nodeIndex, trafficType);

    public static bool IsAvailable(this in RouteNodeData routeNode, TrafficTypeComponent trafficType) =>
        routeNode.IsAvailable(trafficType.TrafficGroup);

    /// <summary>
    /// Tests the waypoint's own bits only, so the path's group has to be checked separately.
    /// </summary>
    public static bool IsAvailable(this in RouteNodeData routeNode, TrafficGroupType trafficGroupType) =>
        (routeNode.TrafficGroup & trafficGroupType) != 0;
}
