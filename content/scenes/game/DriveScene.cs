using Rolvenn.Utilities;
using Streethaul.Ui;
using Streethaul.Visual;

namespace Streethaul.Content;

/// <summary>
/// The drive: a truck, a job and the city that is built round them. Nothing moves until the simulation has the map
/// and switches the truck on.
/// </summary>
public static class DriveScene
{
    public static void Fill(Scene scene)
    {
        var cameraObject = scene.Create("Camera");
        var camera = cameraObject.Add<Camera>(c => c.Effects = Game.Instance?.mainRendererData_truck);
        cameraObject.Add<RigFollower>();
        cameraObject.Add<CameraCapture>();
        var truck = scene.Create(PlayerTruck.Template);
        truck.SetActive(false);
        var isPrepared = MachineSettings.Of(scene.Host).WantsPreparedRoute;
        VisualizationManager surroundings = isPrepared ? City.AddPrepared(scene, truck.Transform) : City.Add(scene, truck.Transform);
        CityLight.Add(scene, truck.Transform, TruckShape.CabBox);
        DriveMirrors.Add(truck);
        var player = DrivingPlayer.Add(scene, truck, camera, isPrepared);
        var simulation = DriveSimulations.Add(scene, player, isPrepared);
        var city = DriveCity.Add(scene, truck);
        DriveJob.Add(scene, truck, simulation, city, surroundings.pools);
    }
}
