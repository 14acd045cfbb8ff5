namespace Streethaul.Ui;

public sealed class UITruckFront3DRefs : UIReferences;

/// <summary>The truck behind other elements. The garage's scene shows it.</summary>
public sealed class UITruckFront3D : UIElement<UITruckFront3DRefs>;
