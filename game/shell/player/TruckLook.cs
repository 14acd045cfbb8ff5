namespace Streethaul.Shell;

/// <summary>Shows a truck's paint and dirt on the materials that belong to its kind.</summary>
sealed class TruckLook
{
    readonly PropertyId wear = Game_Static.SHADER_PROPERTY_WEAR;
    readonly PropertyId color = Game_Static.SHADER_PROPERTY_COLOR;
    readonly PropertyId metallic = Game_Static.SHADER_PROPERTY_METALLIC;
    readonly PropertyId smoothness = Game_Static.SHADER_PROPERTY_SMOOTHNESS;

    public void Apply(Vaduv truck)
    {
        ShowWear(truck, truck.wear);
        if (TruckPaintData.TruckPaint_GetDefinition(truck.currentEquippedPaint) is { } paint)
        {
            truck.color = paint.color;
            truck.metallic = paint.metallic;
            truck.smoothness = paint.smoothness;
        }
        if (MainColor(truck) is not { } material)
            return;
        material.SetColor(color, truck.color);
        material.SetFloat(metallic, truck.metallic);
        material.SetFloat(smoothness, truck.smoothness);
    }

    /// <summary>Shows a single value. It is also stored in the truck, except for wear.</summary>
    public void Set(Vaduv truck, eTruckMaterialProperty property, float value)
    {
        switch (property)
        {
            case eTruckMaterialProperty.Wear:
                ShowWear(truck, value);
                break;
            case eTruckMaterialProperty.Smoothness:
                MainColor(truck)?.SetFloat(smoothness, value);
                truck.smoothness = value;
                break;
            case eTruckMaterialProperty.Metallic:
                MainColor(truck)?.SetFloat(metallic, value);
                truck.metallic = value;
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(property), property, null);
        }
    }

    void ShowWear(Vaduv truck, float value)
    {
        foreach (var each in truck.Data?.truckMaterials ?? [])
            if (each.types.Contains(eTruckMaterialType.Wear))
                each.material?.SetFloat(wear, value);
    }

    static Material? MainColor(Vaduv truck) => PlayerTruckOperations.Truck_GetTruckMaterial(truck, eTruckMaterialType.MainColor);
}
