/*
 * Holds changeable key bindings with their defaults; ConnectButton and CreateButton both start as
 * Tab, so one press matches both.
 */
namespace Streethaul.Sim.Roads;

/// <summary>The keys of the walkway tool.</summary>
public sealed class PedestrianNodeHotkeyConfig : AssetRecord
{
    public Key ConnectButton { get; set; } = Key.Tab;
    public Key CreateButton { get; set; } = Key.Tab;
    public Key UnselectButton { get; set; } = Key.Escape;
    public Key SpawnOrConnectButton { get; set; } = Key.E;
    public Key SelectNodeButton { get; set; } = Key.W;
}
