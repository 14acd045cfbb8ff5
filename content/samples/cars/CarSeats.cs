using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>
/// Adds four seats to a car. The driver's seat comes first. A person who shoots from the car sits in its window, with the legs inside.
/// </summary>
static class CarSeats
{
    const float FromFlank = 0.04f; // metres from the car's side to a person in the window

    /// <summary>Height of the window sill above the ground, in metres.</summary>
    const float Sill = 0.72f;

    /// <summary>Offset from the sill to the car's floor, where the feet stand.</summary>
    static readonly Vector3 sillToFloor = new(0.6f, -0.5f, 0);

    /// <summary>Offset from one foot to the other.</summary>
    static readonly Vector3 betweenFeet = new(0, 0, 0.2f);

    /// <summary>Positions of the front and back seats along the car, and the height of their sills above the usual one.</summary>
    readonly record struct Rows(float Front, float Back, float Height = 0, bool HasRearWindows = true);

    static Rows RowsOf(VehicleModel model) => model == VanModel.Van ? new(1.35f, 0.2f, 0.3f, HasRearWindows: false) : new(0.1f, -0.75f);

    public static CarSlots Add(SceneObject car, VehicleModel model)
    {
        var rows = RowsOf(model);
        var seats = car.Scene.Create("Seats", car);
        List<CarSlot> slots = [];
        foreach (var z in (ReadOnlySpan<float>)[rows.Front, rows.Back])
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                slots.Add(AddSeat(seats, new(side * (model.HalfWidth - FromFlank), Sill + rows.Height, z), side));
                slots[^1].ShootingSlot = z == rows.Front || rows.HasRearWindows;
            }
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

            // A person can't aim across the roof without standing up.
            (slot.minRestrictedAngle, slot.maxRestrictedAngle) = side > 0 ? (200, 340) : (20, 160);
            var floor = sillToFloor with { X = -side * sillToFloor.X };
            slot.leftFootIK = AddFoot(seat, floor + betweenFeet / 2);
            slot.rightFootIK = AddFoot(seat, floor - betweenFeet / 2);
        });
    }

    static Transform AddFoot(SceneObject seat, Vector3 at)
    {
        var place = seat.Scene.Create("Foot", seat).Transform;
        place.LocalPosition = at;
        return place;
    }
}
