using Streethaul.Sim;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content.Samples;

/// <summary>Lets cars that are entities be shot to pieces: they twitch, smoke after 1, 4 and 12 of 20 hits, and then blow up.</summary>
static class DamagedCars
{
    public const int Health = 20;

    /// <summary>The crosshair grows to this size on a car.</summary>
    const float SightSize = 2.5f;

    static readonly Template hitMesh = new("Hit mesh", o => o.Add<HitReactionVehicleBodyAuthoring>());

    /// <summary>Adds all that is baked.</summary>
    public static void Author(SceneObject authored)
    {
        authored.Add<CarHitReactConfigAuthoring>(c => (c.hitReactionMaterial, c.bulletHitSound) = (CityMaterials.Plain, CombatSounds.BulletHit));
        authored.Add<HitReactionTemplateContainerAuthoring>(c => c.template = hitMesh);
        authored.Add<CarEngineDamageSystemSettings>(c =>
        {
            c.damagedStates[0].Template = EngineSmoke.Steam;
            c.damagedStates[1].Template = EngineSmoke.Smoke;
            c.damagedStates[2].Template = EngineSmoke.Fire;
        });
        authored.Add<CarExplodeConfigAuthoring>(c =>
        {
            c.carExplodeSound = CombatSounds.Blast;

            // It leaps 4 m and turns over once. With more spin the bonnet strikes the ground, which throws the car as high as a house.
            (c.initialYForce, c.applyForceOffset) = (18000, -0.55f);
            (c.initialAngularForce, c.constantAngularForce) = (500, 100);
        });
    }

    /// <summary>Without it, the cars of a preset can't be hurt.</summary>
    public static void Arm(TrafficCarPoolPreset cars)
    {
        foreach (var car in cars.TemplateDatas)
        {
            var unarmed = car.EntityTemplate!;
            car.EntityTemplate = new Template(unarmed.Name, o =>
            {
                unarmed.Fill(o);
                o.Add<HealthAuthoring>(h => h.maxHp = Health);
                o.Add<CarDamageEngineAuthoring>();
                o.Add<PlayerTargetAuthoring>(t => t.ScaleRadius = SightSize);
            });
        }
    }
}
