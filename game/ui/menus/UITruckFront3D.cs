namespace Streethaul.Ui;

public sealed class UITruckFront3DRefs : UIReferences;

/// <summary>
/// The underlay for screens that have the truck behind them. It is empty, because the garage's scene itself shows the truck.
/// </summary>
public sealed class UITruckFront3D : UIElement<UITruckFront3DRefs>;
