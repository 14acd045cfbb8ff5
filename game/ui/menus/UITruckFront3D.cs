namespace Streethaul.Ui;

public sealed class UITruckFront3DRefs : UIReferences;

/// <summary>Stands for the truck behind other elements. It is empty, because the garage's scene shows the truck.</summary>
public sealed class UITruckFront3D : UIElement<UITruckFront3DRefs>;
