namespace Streethaul.Sim.Roads.Runtime;

public static partial class RoadSceneUtils
{
    /// <summary>One end of a road piece that is to be built.</summary>
    public class NodeSettings
    {
        public Vector3 Position;
        public Quaternion Rotation;

        /// <summary>Null for those of the whole piece or, in a piece that is created at run time, for default ones.</summary>
        public BaseSettings? Settings;

        /// <summary>The paths that start here. The builder creates paths only if no node of the piece has any.</summary>
        public List<PathData>? Paths;

        public NodeSettings() { }

        public NodeSettings(Vector3 position, Quaternion rotation, BaseSettings? settings, List<PathData>? paths)
        {
            Position = position;
            Rotation = rotation;
            Settings = settings;
            Paths = paths;
        }

        /// <summary>Copies an authored node. If inverse, the new one looks in the opposite direction.</summary>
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

    /// <summary>A path that is given to the builder instead of created by it.</summary>
    public class PathData
    {
        /// <summary>Stands for a path without a priority of its own.</summary>
        public const int EmptyPriority = 10;

        public List<Vector3> Waypoints = [];

        /// <summary>-1 for the lane nearest to the first waypoint.</summary>
        public int StartLaneIndex = -1;

        /// <summary>-1 for the lane nearest to the last waypoint.</summary>
        public int ConnectedLaneIndex = -1;

        /// <summary>-1 for the node that is nearest to the last waypoint.</summary>
        public int ConnectedNodeIndex = -1;

        /// <summary>Metres a second at run time, km/h for authored roads; 0 for none.</summary>
        public float SpeedLimit;
        public int Priority = EmptyPriority;
        public TrafficGroupType TrafficGroup = (TrafficGroupType)(-1);

        public bool DefaultPriority => Priority == EmptyPriority;
    }
}
