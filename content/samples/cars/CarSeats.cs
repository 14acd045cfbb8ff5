using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>Four seats, the driver's first. Whoever shoots leans out of the window beside him.</summary>
static class CarSeats
{
    const float FromFlank = 0.3f; // metres from the car's side to who leans out

    /// <summary>Metres above the ground.</summary>
    const float Cushion = 0.6f;

    /// <summary>From the cushion to the right foot.</summary>
    static readonly Vector3 foot = new(0.13f, -0.26f, 0.5f);

    /// <summary>Z of the front seats and of those behind them.</summary>
    readonly record struct Rows(float Front, float Back, float Height = 0);

    static Rows RowsOf(VehicleModel model) => model == VanModel.Van ? new(1.35f, 0.2f, 0.35f) : new(0.1f, -0.75f);

    public static CarSlots Add(SceneObject car, VehicleModel model)
    {
        var rows = RowsOf(model);
        var seats = car.Scene.Create("Seats", car);
        List<CarSlot> slots = [];
        foreach (float z in (ReadOnlySpan<float>)[rows.Front, rows.Back])
            foreach (int side in (ReadOnlySpan<int>)[-1, 1]) slots.Add(AddSeat(seats, new(side * (model.HalfWidth - FromFlank), Cushion + rows.Height, z), side));
        return car.Add<CarSlots>(s =>
        {
            s.carSlots = [.. slots];
            s.driverSlot = slots[0];
        });
    }

    static CarSlot AddSeat(SceneObject seats, Vector3 at, int side)
    {
        var seat = seats.Scene.Create("Seat", seats);
        seat.Transform.LocalPosition = at;
        return seat.Add<CarSlot>(slot =>
        {
            slot.side = side;

            // Across the roof he has to rise.
            (slot.minRestrictedAngle, slot.maxRestrictedAngle) = side > 0 ? (200, 340) : (20, 160);
            slot.leftFootIK = AddFoot(seat, foot with { X = -foot.X });
            slot.rightFootIK = AddFoot(seat, foot);
        });
    }

    static Transform AddFoot(SceneObject seat, Vector3 at)
    {
        var place = seat.Scene.Create("Foot", seat).Transform;
        place.LocalPosition = at;
        return place;
    }
}
