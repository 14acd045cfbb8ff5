using System.Reflection;

namespace Streethaul.Sim.Roads.Runtime;

public static partial class RoadSceneUtils
{
    /// <summary>How one end of a road piece is built. Lengths in metres.</summary>
    public class BaseSettings
    {
        static readonly FieldInfo[] copied =
            [.. typeof(BaseSettings).GetFields().Where(static setting => setting.Name != nameof(CustomLaneCount))];

        /// <summary>Lanes in each direction, or all lanes of a one-way road.</summary>
        public int LaneCount = 1;

        /// <summary>The numbers of lanes of a road whose two directions differ; (0, 0) for all other roads.</summary>
        public LaneCounts CustomLaneCount;
        public float LaneWidth = 4;

        /// <summary>How far the builder of a junction moves the node outwards after placing it.</summary>
        public float Offset;
        public float DividerWidth;
        public bool IsOneWay;

        /// <summary>The one-way road leaves its piece here.</summary>
        public bool IsEndOfOneWay;
        public bool InverseNodeRotation;
        public bool AddPedestrianNodes = true;

        /// <summary>Pedestrians may cross the road here.</summary>
        public bool AddCrosswalk = true;

        /// <summary>Offset from the road's edge: x outwards, y up, z out of the piece.</summary>
        public Vector3 CrosswalkOffset = new(1, 0, 0);
        public NodeShapeType CrosswalkShapeType = NodeShapeType.Circle;
        public float CrosswalkWidth = 1;
        public float CrosswalkHeight = 2;

        public BaseSettings() { }

        /// <summary>Copies the settings of an authored node.</summary>
        public BaseSettings(TrafficNode trafficNode)
        {
            LaneCount = trafficNode.LaneCount;
            if (trafficNode.LaneCountType == LaneCountType.Custom)
                CustomLaneCount = new LaneCounts(trafficNode.LaneCount, trafficNode.ExternalLaneCount);
            LaneWidth = trafficNode.LaneWidth;
            DividerWidth = trafficNode.DividerWidth;
            IsOneWay = trafficNode.IsOneWay;
            IsEndOfOneWay = trafficNode.IsEndOfOneWay;
            if (trafficNode.TrafficNodeCrosswalk is not { } crosswalk)
                return;
            AddPedestrianNodes = crosswalk.Enabled;
            AddCrosswalk = crosswalk.HasConnection;
            CrosswalkOffset = crosswalk.CrossWalkOffset;
            CrosswalkShapeType = crosswalk.GetShapeType();
            (CrosswalkWidth, CrosswalkHeight) = crosswalk.GetSize();
        }

        public bool HasCrosswalk => AddPedestrianNodes && AddCrosswalk;
        public bool HasCustomLaneCount => CustomLaneCount.Own != CustomLaneCount.External;

        /// <summary>Distance from the centre line to the road's edge.</summary>
        public float CalculatedRouteWidth =>
            new LaneLayout(LaneCount, LaneCount, LaneWidth, DividerWidth, IsOneWay, IsEndOfOneWay).HalfWidth;

        /// <summary>Copies everything but <see cref="CustomLaneCount"/>.</summary>
        protected void CopyFrom(BaseSettings other)
        {
            foreach (var setting in copied)
                setting.SetValue(this, setting.GetValue(other));
        }
    }
}

/// <summary>The number of lanes that lead from a node into its road piece, and of lanes that arrive from there.</summary>
public record struct LaneCounts(int Own, int External)
{
    public readonly LaneCounts Swap() => new(External, Own);
}
