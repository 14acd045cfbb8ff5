/*
 * Copies settings to a traffic node, either from another node or from a stored NodeSettings
 * record. Both ways write the plain settings first, then the placement and the crosswalk, then
 * turn the node round if asked, and call Resize last, when lane counts and widths are final. The
 * first finds its properties by reflection, whereas the second names each one.
 */
using System.Reflection;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Sim.Roads;

/// <summary>Gives a node the settings of another one. If inverse, the two nodes look in opposite directions.</summary>
public static class NodeCloning
{
    /// <summary>All settings of a node, except for the one that keeps it from being connected automatically.</summary>
    static readonly PropertyInfo[] copied =
    [
        .. typeof(TrafficNode).GetProperties(BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly)
            .Where(static setting => setting.SetMethod is { IsPublic: true }
                && setting.PropertyType.IsValueType
                && !setting.IsDefined(typeof(HideInViewAttribute))
                && setting.Name != nameof(TrafficNode.LockPathAutoCreation)),
    ];

    /// <summary>
    /// Half a turn about the vertical axis: a node that looks along +Z looks along -Z afterwards.
    /// </summary>
    static readonly Quaternion halfTurn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI);

    /// <summary>TRS stands for position and rotation, which can be copied too.</summary>
    public static void CloneSettings(this TrafficNode node, TrafficNode sourceNode, bool includeTRS, bool inverse)
    {
        // A new public property of TrafficNode is copied without any change here if it has a
        // public setter and a value type. Properties that hold references are left out, so the
        // nodes don't come to share objects.
        foreach (var setting in copied)
            setting.SetValue(node, setting.GetValue(sourceNode));
        if (includeTRS)
            node.Transform.Place(sourceNode.Transform.Position, sourceNode.Transform.Rotation);
        if (sourceNode.TrafficNodeCrosswalk is { } crosswalk)
            SwitchCrosswalk(node, crosswalk.HasConnection, crosswalk.Enabled);
        if (inverse)
        {
            // Has to follow the copying, because it works on the node's own, freshly copied
            // one-way flags.
            Inverse(node, includeTRS);
            // Seen from the other side, own and external lanes trade places: 3 own and 1 external
            // become 1 own and 3 external.
            if (node.LaneCountType == LaneCountType.Custom)
                (node.LaneCount, node.ExternalLaneCount) = (node.ExternalLaneCount, node.LaneCount);
        }
        node.Resize();
    }

    public static void CloneSettings(this TrafficNode node, RoadSceneUtils.NodeSettings nodeSettings, bool includeTRS, bool inverse)
    {
        // A record without settings gives the node the defaults of a new settings object.
        var settings = nodeSettings.Settings ?? new();
        node.LaneCount = settings.LaneCount;
        // A custom count overrides the LaneCount that was written just before.
        if (settings.HasCustomLaneCount)
        {
            node.LaneCountType = LaneCountType.Custom;
            node.LaneCount = settings.CustomLaneCount.Own;
            node.ExternalLaneCount = settings.CustomLaneCount.External;
        }
        node.LaneWidth = settings.LaneWidth;
        node.DividerWidth = settings.DividerWidth;
        node.IsOneWay = settings.IsOneWay;
        node.IsEndOfOneWay = settings.IsEndOfOneWay;
        node.HasCrosswalk = settings.HasCrosswalk;
        if (includeTRS)
            node.Transform.Place(nodeSettings.Position, nodeSettings.Rotation);
        SwitchCrosswalk(node, settings.HasCrosswalk, settings.HasCrosswalk);
        if (inverse)
            Inverse(node, includeTRS);
        node.Resize();
    }

    static void SwitchCrosswalk(TrafficNode node, bool isConnected, bool isEnabled)
    {
        // A node without a crosswalk object is left as it is.
        if (node.TrafficNodeCrosswalk is not { } crosswalk)
            return;
        crosswalk.SwitchConnectionState(isConnected);
        crosswalk.SwitchEnabledState(isEnabled);
    }

    static void Inverse(TrafficNode node, bool includeTRS)
    {
        // On a one-way road the start becomes the end and the end becomes the start. On a two-way
        // road the result is false, whatever the flag was.
        node.IsEndOfOneWay = node.IsOneWay && !node.IsEndOfOneWay;
        // Multiplying on the right turns the node about its own vertical axis. Without includeTRS
        // the node keeps its rotation, and only the flag above changes.
        if (includeTRS)
            node.Transform.Rotation *= halfTurn;
    }
}
