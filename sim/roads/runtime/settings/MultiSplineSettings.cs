namespace Streethaul.Sim.Roads.Runtime;

public static partial class RoadSceneUtils
{
    /// <summary>How a set of splines becomes a road network. Lengths in metres.</summary>
    public class MultiSplineSettings
    {
        /// <summary>How far straight pieces end before a crossroad, beyond the road's half width.</summary>
        public float IntersectionOffset = 1;

        /// <summary>Points along ten metres.</summary>
        public float Resolution = 20;

        /// <summary>Cuts pieces back further where two roads meet at a narrow angle.</summary>
        public bool CheckOverlap = true;
        public float OverlapRate = 1.4f;

        /// <summary>Knots of different lines that lie closer become one crossroad.</summary>
        public float IntersectionPointMergeDistance = 5;

        /// <summary>Looks for crossings of splines that share no knot.</summary>
        public bool FindIntersectionPoints = true;
        public float FindIntersectionInterval = 5;

        /// <summary>How much longer a line's ends are taken in that search.</summary>
        public float LengthenLine = 4;
    }
}
