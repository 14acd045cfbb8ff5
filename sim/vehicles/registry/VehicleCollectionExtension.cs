using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Vehicles;

/// <summary>Finds a car's model by the id on the car's scene object.</summary>
public static class VehicleCollectionExtension
{
    /// <summary>Returns the id of a scene object or template; empty if it has none.</summary>
    public static string? GetVehicleID(object? sourceVehicle) => sourceVehicle switch
    {
        SceneObject { IsDestroyed: false } o => o.Get<ICarIDProvider>() is { } provider ? provider.ID : "",
        Template template => template.LookAt(Host.Current!.ActiveScene!, GetVehicleID),
        _ => "",
    };

    /// <summary>Returns -1 if the collection doesn't contain the car.</summary>
    public static int GetVehicleModelIndex(this VehicleDataCollection? vehicleDataCollection, object? sourceVehicle) =>
        vehicleDataCollection?.GetCarModelIndexByID(GetVehicleID(sourceVehicle)) ?? -1;

    /// <summary>Returns the model indexes of the pairs' cars, without those that the collection lacks.</summary>
    public static int[] GetVehicleIds(this VehicleDataCollection? vehicleDataCollection, List<CarTemplatePair?> pairs) =>
        [.. pairs.Select(pair => vehicleDataCollection.GetVehicleModelIndex(pair?.EntityTemplate)).Where(static index => index != -1)];

    public static string[] GetVehicleNames(this VehicleDataCollection? vehicleDataCollection, List<CarTemplatePair?> pairs) =>
        Array.ConvertAll(vehicleDataCollection.GetVehicleIds(pairs), index => vehicleDataCollection!.GetName(index));

    /// <summary>Creates an inactive object from a template, inspects it, and destroys it again.</summary>
    public static T LookAt<T>(this Template template, Scene scene, Func<SceneObject, T> look)
    {
        var holder = scene.Create(template.Name);
        holder.SetActive(false);
        try
        {
            return look(scene.Create(template, holder));
        }
        finally
        {
            holder.DestroyNow();
        }
    }
}
