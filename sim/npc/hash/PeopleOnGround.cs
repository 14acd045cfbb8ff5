/*
 * Tests people from the ground cells around a rotated rectangle against that rectangle in its own
 * axes, without regard to height.
 */
namespace Streethaul.Sim.Npc;

/// <summary>Tells whether people are on a rectangle of ground.</summary>
static class PeopleOnGround
{
    internal static bool IsAnybodyOn(
        MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent> people,
        Vector3 middle,
        Quaternion rotation,
        Vector3 extents,
        bool onlyStanding = false)
    {
        // The length of the half extents is at least the distance from the middle to a corner, so
        // the searched square covers the rectangle at every rotation: 3 by 4 metres gives 5.
        var reach = new Vector3(extents.Length());
        foreach (var key in GroundCells.Between(middle - reach, middle + reach))
            foreach (ref readonly var person in people[key])
                if (!(person.Walks && onlyStanding) && IsOn(person.Position, middle, rotation, extents))
                    return true;
        return false;
    }

    internal static bool IsOn(Vector3 person, Vector3 middle, Quaternion rotation, Vector3 extents)
    {
        // Undoing the rotation lines the rectangle up with the axes. Somebody exactly on its edge
        // is not on it.
        var offset = Vector3.Abs(Vector3.Transform((person - middle).Flat(), Quaternion.Conjugate(rotation)));
        return offset.X < extents.X && offset.Z < extents.Z;
    }
}
