namespace Streethaul.Sim.Roads.Runtime;

public static partial class RoadSceneUtils
{
    /// <summary>How a straight piece of road is built.</summary>
    public class StraightSegmentSettings : BaseSettings
    {
        /// <summary>Metres that are cut off at the start of the line. A negative value lengthens it.</summary>
        public float StartOffset;
        public float EndOffset;

        /// <summary>Cars may be spawned between the two ends.</summary>
        public bool GenerateInnerTrafficSpawnNodes;

        /// <summary>Pedestrians may walk on both sides.</summary>
        public bool AddPedestrianAlongLine;

        /// <summary>If true, points at which the line hardly bends are left out.</summary>
        public bool AutoStripWaypoints;
        public float StripAngle = 5;
        public float StripDistance = 30;

        /// <summary>0 for the builder's own value.</summary>
        public float PedestrianNodeSpacing;

        /// <summary>0 for the builder's own value.</summary>
        public float PedestrianRouteWidth;

        /// <summary>In km/h, for authored roads only. 0 for the highest limit among the given paths.</summary>
        public float SpeedLimit;

        public StraightSegmentSettings() { }

        public StraightSegmentSettings(BaseSettings segmentSettings) => CloneSettings(segmentSettings);

        public StraightSegmentSettings(SegmentSettings segmentSettings) : this((BaseSettings)segmentSettings)
        {
            PedestrianNodeSpacing = segmentSettings.PedestrianNodeSpacing;
            PedestrianRouteWidth = segmentSettings.PedestrianRouteWidth;
        }

        public static StraightSegmentSettings GetDefault() => new();

        public void CloneSettings(BaseSettings segmentSettings)
        {
            CopyFrom(segmentSettings);
            AddPedestrianAlongLine = segmentSettings.AddPedestrianNodes;
        }
    }

    /// <summary>How a junction is built, and also all nodes without settings of their own.</summary>
    public class SegmentSettings : BaseSettings
    {
        /// <summary>Pedestrians may walk round the corners.</summary>
        public bool ConnectCrosswalks;

        /// <summary>Metres between the nodes round a corner. With 0, the settings of the piece's template count.</summary>
        public float PedestrianCornerLineInterval;
        public float PedestrianCornerSpawnChance;

        /// <summary>0 for the builder's own value.</summary>
        public float PedestrianNodeSpacing;

        /// <summary>0 for the builder's own value.</summary>
        public float PedestrianRouteWidth;

        public SegmentSettings() { }

        public SegmentSettings(bool connectCrosswalks) => ConnectCrosswalks = connectCrosswalks;

        public SegmentSettings(StraightSegmentSettings straightSegmentSettings)
        {
            CopyFrom(straightSegmentSettings);
            PedestrianNodeSpacing = straightSegmentSettings.PedestrianNodeSpacing;
            PedestrianRouteWidth = straightSegmentSettings.PedestrianRouteWidth;
        }

        public static SegmentSettings GetDefault() => new();
    }
}
