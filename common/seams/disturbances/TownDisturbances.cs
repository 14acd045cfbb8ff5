using System.Numerics;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;

namespace Streethaul.Common;

/// <summary>Things that can be done to a whole town.</summary>
static class TownDisturbances
{
    /// <summary>
    /// How far <see cref="SeamsTown.Eye"/> is moved away, in metres. With a growing distance, people and cars are first no longer drawn,
    /// then lose their bodies, and are then removed.
    /// </summary>
    static readonly float[] distances = [30, 150, 250, 420, 900, 5000];

    public static readonly Disturbance[] All =
    [
        new ToTown("eye-away", MoveCameraAway, static town => !town.IsEyeAway && !town.HasPlayer, share: 15),
        new ToTown("people-cleared", static town => town.Host.EntityWorld!.GetOrCreate<PedestrianCleanerSystem>().Clear(), share: 1),
        new ToTown("cars-cleared", static town => town.Host.EntityWorld!.GetOrCreate<TrafficCleanerSystem>().Clear(), share: 1),
        new ToTown("paused", Pause),
        new ToTown("hitch", static town => town.Step(town.Random.Next(2) == 0 ? 3 : 0.09f)),
        new ToTown("config", ApplyConfig, static town => ConfigsOf(town).Length > 0),
    ];

    static void MoveCameraAway(SeamsTown town)
    {
        const float longest = 8; // seconds
        var eye = town.Eye;
        var home = eye.Position;
        var (sin, cos) = MathF.SinCos(town.Random.NextSingle() * MathF.Tau);
        eye.Position = home + new Vector3(cos, 0, sin) * town.Pick(distances);
        town.IsEyeAway = true;
        town.After(town.Random.NextSingle() * longest, () =>
        {
            if (!eye.Object.IsDestroyed)
                eye.Position = home;
            town.IsEyeAway = false;
        });
    }

    static void Pause(SeamsTown town)
    {
        town.Host.Time.Scale = 0;
        for (var frames = town.Random.Next(1, 60); frames > 0; frames--)
            town.Step();
        town.Host.Time.Scale = 1;
    }

    static RuntimeEntityConfigBase[] ConfigsOf(SeamsTown town) => [.. town.Host.FindAll<RuntimeEntityConfigBase>()];

    static void ApplyConfig(SeamsTown town) => town.Pick(ConfigsOf(town)).UpdateConfig();
}
