namespace Streethaul.Sim.Roads.Runtime;

public static partial class RoadSceneUtils
{
    /// <summary>How a set of splines or lines becomes a road network. Lengths in metres.</summary>
    public class MultiSplineSettings
    {
        /// <summary>How far straight pieces end before a junction, in addition to half the width of the widest road there.</summary>
        public float IntersectionOffset = 1;

        /// <summary>Number of points on ten metres.</summary>
        public float Resolution = 20;

        /// <summary>If true, pieces are cut back further where two roads meet at a narrow angle.</summary>
        public bool CheckOverlap = true;
        public float OverlapRate = 1.4f;

        /// <summary>Points of different lines that are closer than this become one junction.</summary>
        public float IntersectionPointMergeDistance = 5;

        /// <summary>If true, splines that cross without sharing a knot also meet in a junction.</summary>
        public bool FindIntersectionPoints = true;
        public float FindIntersectionInterval = 5;

        /// <summary>How far the ends of a line are lengthened in the search for crossings.</summary>
        public float LengthenLine = 4;
    }
}
