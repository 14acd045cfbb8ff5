namespace Streethaul.Sim.Vehicles;

/// <summary>Finds a car's model by the id that the car names itself.</summary>
public static class VehicleCollectionExtension
{
    /// <summary>The id of a scene object, or of what a template makes; empty if it has none.</summary>
    public static string? GetVehicleID(object? sourceVehicle) => sourceVehicle switch
    {
        SceneObject { IsDestroyed: false } o => o.Get<ICarIDProvider>() is { } provider ? provider.ID : "",
        Template template => template.LookAt(Host.Current!.ActiveScene!, GetVehicleID),
        _ => "",
    };

    /// <summary>-1 if the registry doesn't know the car.</summary>
    public static int GetVehicleModelIndex(this VehicleDataCollection? vehicleDataCollection, object? sourceVehicle) =>
        vehicleDataCollection?.GetCarModelIndexByID(GetVehicleID(sourceVehicle)) ?? -1;

    /// <summary>Makes one object of a template, which never wakes, to see what is on it.</summary>
    public static T LookAt<T>(this Template template, Scene scene, Func<SceneObject, T> look)
    {
        var shelf = scene.Create(template.Name);
        shelf.SetActive(false);
        try
        {
            return look(scene.Create(template, shelf));
        }
        finally
        {
            shelf.DestroyNow();
        }
    }
}
