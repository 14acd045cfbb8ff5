/*
 * Moves the truck through the air along its whole route, from the start to the pickup and on to
 * the destination, and back again for as long as time remains. Run takes the truck over from the
 * components that drive it, then places it anew before each frame and lets LifeNearTruck look at
 * the cars and people around it. Show reports what was found and how far the truck got.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Util;

namespace Streethaul.Bench;

/// <summary>
/// Carries the truck along the streets of its job at 90 km/h, high enough that nobody is in its way. In the traffic it would rarely get as fast.
/// </summary>
sealed class FastFlight : IDisposable
{
    const float FrameSeconds = 1 / 30f, MetresASecond = 25, Height = 30;

    readonly TimedGame game;
    readonly LifeNearTruck life;
    double seconds;

    public FastFlight(string city)
    {
        game = new TimedGame("--quality", "2", "--city", city);
        life = new LifeNearTruck(DriveReach.Of(game.Host));
    }

    public void Run(double minutes)
    {
        game.PlayUntil(static () => TimedGame.IsOnRoad);
        var truck = TakeOver();
        var cache = Game.Instance.Player.playerCacheData;
        Vector3[] way = [.. cache.routeWorld_spawnToPickup, .. cache.routeWorld_pickupToDestination];
        var (leg, metres) = (0, 0f);
        for (; seconds < minutes * 60; seconds += FrameSeconds)
        {
            metres += MetresASecond * FrameSeconds;
            // Here leg is the current section of the way and metres the distance along it. What
            // exceeds a section carries over: 10.5 m on a section of 10 m become 0.5 m on the
            // next. Sections of zero length are passed over, so the direction below can be
            // normalized.
            for (; metres > Vector3.Distance(way[leg], way[leg + 1]); leg++)
            {
                metres -= Vector3.Distance(way[leg], way[leg + 1]);
                if (leg + 2 < way.Length) continue;
                // At the last section the way is turned round. The loop then raises leg from -1 to
                // 0, the first section of the way back.
                Array.Reverse(way);
                leg = -1;
            }
            var direction = (way[leg + 1] - way[leg]).Normalized();
            truck.Place(way[leg] + direction * metres + Vector3.UnitY * Height, Rotations.Look(direction));
            game.Frame(FrameSeconds, hurries: true);
            life.Look(game.Host.EntityWorld!.Entities, truck.Position, seconds);
        }
    }

    /// <summary>
    /// Switches off whatever else could steer or reset the truck, and makes its body kinematic, so
    /// that gravity and collisions don't move it from where Run places it.
    /// </summary>
    Body TakeOver()
    {
        foreach (var pilot in game.Host.FindAll<JobPilot>()) pilot.Enabled = false;
        foreach (var pilot in game.Host.FindAll<Autopilot>()) pilot.Enabled = false;
        foreach (var rescue in game.Host.FindAll<BackOnTheRoad>()) rescue.Enabled = false;
        foreach (var watch in game.Host.FindAll<Driving.DriveWatch>()) watch.Enabled = false;
        var truck = game.Host.FindAll<PalloweCarController>().Single().vehicleRB!;
        truck.IsKinematic = true;
        return truck;
    }

    public void Show()
    {
        Figures.Note($"{seconds:0} s, {seconds * MetresASecond / 1000:0.0} km");
        life.Show();
        Figures.Show("errors in the log", game.Host.LogLines.Errors.Count(), 0, "");
        foreach (var error in game.Host.LogLines.Errors.Take(3)) Figures.Note($"  {error}");
    }

    public void Dispose() => game.Dispose();
}
