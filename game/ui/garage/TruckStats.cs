namespace Streethaul.Ui;

/// <summary>Shows the name, the top speed and the dirt of the active truck.</summary>
public sealed class TruckStats : Component
{
    public Label textName = null!, textTopSpeed = null!, textDirt = null!;

    /// <summary>A bar whose right edge shows how dirty the truck is.</summary>
    public RectTransform dirtFill = null!;

    float shownWear = -1;

    /// <summary>
    /// Updates the values if the dirt has changed. It can change while they are shown, because a wash ends a moment after its screen has
    /// closed.
    /// </summary>
    public void Follow(Player player)
    {
        if (player.Trucks.Truck_GetActiveTruckWear() != shownWear)
            Show(player);
    }

    public void Show(Player player)
    {
        if (player.Trucks.Truck_GetActiveTruck() is not { } truck)
            return;
        shownWear = truck.wear;
        var speed = player.Trucks.Truck_GetAttributeValue(truck.Data, eTruckAttribute.MaxSpeed);
        textName.Text = truck.Data?.nameIdentifier ?? "";
        textTopSpeed.Text = FormattableString.Invariant($"{speed:0} km/h");
        textDirt.Text = FormattableString.Invariant($"{truck.wear * 100:0}%");
        dirtFill.AnchorMax = dirtFill.AnchorMax with { X = Math.Clamp(truck.wear, 0, 1) };
    }
}
