using System.Numerics;

namespace Streethaul.Shell;

/// <summary>Keeps the map around the truck loaded while the player drives.</summary>
public sealed class PlayerTileStream : PlayerBehavior
{
    public delegate void OnOriginShift(Vector3 masterOffset);
    public delegate void NewTileEntered(int currentTileX, int currentTileY, string tileID);

    /// <summary>The scene's zero point moved by this much: whoever keeps scene positions takes it off them.</summary>
    public static event OnOriginShift onOriginShift
    {
        add => TileStreamEvents.Current.OriginShift += value;
        remove => TileStreamEvents.Current.OriginShift -= value;
    }

    /// <summary>Its listeners are dropped together with the drive's scene.</summary>
    public static event NewTileEntered OnNewTileEntered
    {
        add => TileStreamEvents.Current.NewTile += value;
        remove => TileStreamEvents.Current.NewTile -= value;
    }

    public override void Toggle(bool on) => Enabled = isOn = on;

    protected override void Removed() => TileStreamEvents.Current.NewTile = null;
}
