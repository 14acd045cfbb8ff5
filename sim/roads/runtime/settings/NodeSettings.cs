namespace Streethaul.Sim.Roads.Runtime;

public static partial class RoadSceneUtils
{
    /// <summary>One end of a road piece that is to be built.</summary>
    public class NodeSettings
    {
        public Vector3 Position;
        public Quaternion Rotation;

        /// <summary>Null takes the settings of the whole piece.</summary>
        public BaseSettings? Settings;

        /// <summary>The paths that start here. Without any, the builder makes them itself.</summary>
        public List<PathData>? Paths;

        public NodeSettings() { }

        public NodeSettings(Vector3 position, Quaternion rotation, BaseSettings? settings, List<PathData>? paths)
        {
            Position = position;
            Rotation = rotation;
            Settings = settings;
            Paths = paths;
        }

        /// <summary>Those of an authored node. Inverse for a node at the same place that looks the other way.</summary>
        public NodeSettings(TrafficNode trafficNode, bool inverse)
        {
            Position = trafficNode.Transform.Position;
            Rotation = Rotations.Look(trafficNode.Transform.Forward * (inverse ? -1 : 1));
            Settings = new BaseSettings(trafficNode);
            if (!inverse)
                return;
            if (Settings.IsOneWay)
                Settings.IsEndOfOneWay = !Settings.IsEndOfOneWay;
            Settings.CustomLaneCount = Settings.CustomLaneCount.Swap();
        }

        public static NodeSettings GetDefault() => new();
    }

    /// <summary>A path that is given rather than made by the builder.</summary>
    public class PathData
    {
        /// <summary>The priority of a path that has none of its own.</summary>
        public const int EmptyPriority = 10;

        public List<Vector3> Waypoints = [];

        /// <summary>-1 takes the lane nearest to the first waypoint; for the end of the path likewise.</summary>
        public int StartLaneIndex = -1;
        public int ConnectedLaneIndex = -1;

        /// <summary>-1 takes the node nearest to the last waypoint.</summary>
        public int ConnectedNodeIndex = -1;

        /// <summary>Metres a second at run time, km/h for authored roads; 0 for none.</summary>
        public float SpeedLimit;
        public int Priority = EmptyPriority;
        public TrafficGroupType TrafficGroup = (TrafficGroupType)(-1);

        public bool DefaultPriority => Priority == EmptyPriority;
    }
}
