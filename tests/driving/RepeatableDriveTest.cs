using System.Numerics;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Shell;
using Streethaul.Sim;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Streethaul.Tests.Shell;
using Streethaul.Ui;
using Xunit;

namespace Streethaul.Tests;

public class RepeatableDriveTest
{
    [Theory, InlineData(false), InlineData(true)]
    public void One_seed_gives_the_same_drive_on_one_core_and_on_all(bool onPreparedRoute)
    {
        var usual = JobScheduler.ThreadCount;
        var onAll = PlacesAfterAWhile(onPreparedRoute);
        JobScheduler.ThreadCount = 1;
        try
        {
            Assert.Equal(onAll, PlacesAfterAWhile(onPreparedRoute));
        }
        finally
        {
            JobScheduler.ThreadCount = usual;
        }
        Assert.InRange(onAll.Count, 20, 5000);
    }

    /// <summary>The positions of the truck and of all cars and pedestrians.</summary>
    static List<Vector3> PlacesAfterAWhile(bool onPreparedRoute)
    {
        var folder = Directory.CreateTempSubdirectory("streethaul-again").FullName;
        try
        {
            using var game = new StartedGame(folder, playsByItself: true);
            GraphicsSettings.Of(game.Host).Quality = 0;
            MachineSettings.Of(game.Host).PreparesRouteOnce = onPreparedRoute;
            game.Until(() => game.IsOpen(eUIType.DriveHud));
            game.Host.EntityWorld!.Entities.LoopLoad.WorthSharing = 0;
            game.Wait(10);
            List<Vector3> places = [game.Host.FindAll<PalloweCarController>().Single().Transform.Position];
            foreach (var chunk in game.Host.EntityWorld!.Entities.Query().All<LocalTransform>().Any<TrafficTag, NpcTypeComponent>())
                foreach (var i in chunk)
                    places.Add(chunk.Read<LocalTransform>()[i].Position);
            return places;
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }
}
