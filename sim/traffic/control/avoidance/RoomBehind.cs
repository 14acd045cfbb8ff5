namespace Streethaul.Sim.Traffic;

static class RoomBehind
{
    /// <summary>Whether the car can go back by its own width, and to where. Its trailer's rear end counts as its own.</summary>
    internal static bool CheckBackwardAvailability(CarHashMap carHashMap, int pathIndex, in CarHashData carHashData, out Vector3 destination)
    {
        destination = Vector3.Zero;
        ReadOnlySpan<CarHashData> others = carHashMap[pathIndex];
        Vector3 rear = carHashData.BackwardPoint;
        float toEnd = carHashData.DistanceToEnd;
        if (carHashData.HasState(State.HasTrailer))
            foreach (ref readonly CarHashData part in others)
                if (part.MainEntity == carHashData.MainEntity && part.DistanceToEnd >= toEnd)
                {
                    rear = part.BackwardPoint;
                    toEnd = part.DistanceToEnd;
                }

        Vector3 room = carHashData.Forward * carHashData.Bounds.Size.X;
        foreach (ref readonly CarHashData other in others)
            if (other.MainEntity != carHashData.MainEntity && other.DistanceToEnd >= toEnd
                && Vector3.Dot(rear - room - other.ForwardPoint, rear - other.ForwardPoint) < 0)
                return false;
        destination = carHashData.BackwardPoint - room;
        return true;
    }
}
