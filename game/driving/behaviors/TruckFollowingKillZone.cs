/*
 * Switching on records the height of each zone, and EachFrame then moves the zones along with the
 * truck.
 */
using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Keeps the kill zones below the truck, each at its own height. They notice when it falls through the ground.</summary>
public sealed class TruckFollowingKillZone : PlayerBehavior
{
    public TruckKillzone[] killZones = [];
    public Transform[] killZoneTransforms = [];
    public Vector3[] yOffsets = [];

    public TruckFollowingKillZone() => playerBehavior = ePlayerBehaviors.TruckFollowingKillzone;

    public override void Toggle(bool on)
    {
        isOn = on;
        if (!on || killZones.Length == 0)
            return;
        killZoneTransforms = Array.ConvertAll(killZones, k => k.Transform);
        // Only the height is kept: a zone at (5, -20, 8) gives (0, -20, 0), so in EachFrame it
        // takes the truck's X and Z wherever it was placed.
        yOffsets = Array.ConvertAll(killZoneTransforms, t => new Vector3(0, t.Position.Y, 0));
        foreach (var killZone in killZones)
            killZone.Enabled = true;
        Enabled = true;
    }

    protected override void EachFrame()
    {
        // The array stays empty until a switch-on finds zones; after that, both arrays share one
        // index.
        if (killZoneTransforms.Length == 0)
            return;
        var truck = Game.Instance.Player.playerCacheData.currentPlayerPositionFlat;
        for (var i = 0; i < killZoneTransforms.Length; i++)
            killZoneTransforms[i].Position = truck + yOffsets[i];
    }
}
