/*
 * Compares the seats stored at a bench with the links stored at the sitters. CheckBench starts
 * from the bench and tests that each reserved seat leads to a person linked to that bench. Check
 * then starts from the sitters and also compares the index of the seat, which CheckBench doesn't.
 */
using Streethaul.Entities;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Common;

/// <summary>A seat may only be reserved by a person who sits there, comes or leaves, and not for long.</summary>
sealed class SeatsAreRight : TownCheck
{
    const float LongestRest = 90; // seconds

    public override void Check(SeamsTown town, Faults faults)
    {
        var entities = town.Entities;
        foreach (var bench in entities.Query().Present<DynamicBuffer<BenchSeatElement>>().ToArray())
            CheckBench(entities, faults, bench);
        foreach (var sitter in entities.Query().Present<SeatSlotLinkedComponent>().ToArray())
        {
            var seat = entities.Read<SeatSlotLinkedComponent>(sitter);
            // A link to an entity without a buffer of seats is passed over, since there is no seat
            // to look up by index.
            if (entities.Has<DynamicBuffer<BenchSeatElement>>(seat.SeatEntity)
                && entities.Buffer<BenchSeatElement>(seat.SeatEntity)[seat.SeatIndex].Seat != sitter)
                faults.AddIfLasts(1, "a person sits on another's seat", sitter);
            // Called for each sitter at each check, so the duration alone decides whether this
            // becomes a fault.
            faults.AddIfLasts(LongestRest, $"a person keeps a seat for {LongestRest} s", sitter);
        }
    }

    static void CheckBench(EntityManager entities, Faults faults, Entity bench)
    {
        var taken = 0;
        foreach (ref var seat in entities.Buffer<BenchSeatElement>(bench))
        {
            if (seat.Seat == Entity.Null)
                continue;
            // Counted before the tests below, so a seat held by a removed person is still a taken
            // one in the sum.
            taken++;
            if (!entities.Exists(seat.Seat))
                faults.AddIfLasts(1, "a seat is reserved by a removed person", bench);
            else if (!entities.TryRead(seat.Seat, out SeatSlotLinkedComponent link) || link.SeatEntity != bench)
                faults.AddIfLasts(1, "a seat is reserved by a person who doesn't use it", seat.Seat);
        }
        // The capacity counts free seats: with 4 seats and 1 free, 3 must be taken. A maximum of 0
        // turns the comparison off.
        if (entities.TryRead(bench, out NodeCapacityComponent places)
            && places.MaxAvailableCount > 0
            && places.MaxAvailableCount - places.CurrentCount != taken)
            faults.AddIfLasts(1, "a bench has a wrong count of its seats", bench, () => $"{places.CurrentCount} free, {taken} taken");
    }
}
