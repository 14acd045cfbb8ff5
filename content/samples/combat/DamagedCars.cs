using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content.Samples;

/// <summary>
/// Lets bullets damage the cars of a city. Cars that are entities twitch at each hit. They smoke after the first, more after the 4th and
/// the 12th, and explode at the 20th. Cars that are scene objects show no damage until they explode.
/// </summary>
static class DamagedCars
{
    const float HighestWithBonnet = 1.9f; // metres; higher vehicles have no bonnet

    static readonly Template hitMesh = new("Hit mesh", o => o.Add<HitReactionVehicleBodyAuthoring>());

    /// <summary>Adds the settings that are baked. The city's cars have to exist already.</summary>
    public static void Author(SceneObject authored)
    {
        authored.Get<TrafficSettings>()!.trafficCarSettingsConfig!.HealthCount = StartingHealth.Car;
        foreach (var cars in authored.Get<TrafficEntityPoolBakerRef>()!.PresetData.Values)
            foreach (var car in cars!.TemplateDatas.OfType<CarTemplatePair>())
                if (cars.ScenePreset)
                {
                    car.HullTemplate = MakeHullDamageable(car.HullTemplate!);
                    car.EntityTemplate = MakeTarget(car.EntityTemplate!);
                }
                else
                    car.EntityTemplate = MakeDamageable(car.EntityTemplate!);

        authored.Add<CarHitReactConfigAuthoring>(c =>
        {
            c.hitReactionMaterial = CityMaterials.Plain;
            c.bulletHitSound = CombatSounds.BulletHit;
        });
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

            // The car leaps 4 m and turns over once. With more spin, its bonnet hits the ground, which throws it as high as a house.
            c.initialYForce = 18000;
            c.applyForceOffset = -0.55f;
            c.initialAngularForce = 500;
            c.constantAngularForce = 100;
        });
    }

    static Template MakeDamageable(Template car) => new(car.Name, o =>
    {
        car.Fill(o);
        o.Add<HealthAuthoring>();
        o.Add<CarDamageEngineAuthoring>(e => e.engineDamageVfxOffset = EngineOf(o.Get<CarEntityAuthoringBase>()!.GetBounds()));
        Crosshairs.AllowLockOnCar(o);
    });

    static Template MakeTarget(Template car) => new(car.Name, o =>
    {
        car.Fill(o);
        Crosshairs.AllowLockOnCar(o);
    });

    /// <summary>Returns the position of the engine: under the bonnet, or behind the grille of a vehicle without one.</summary>
    static Vector3 EngineOf(Bounds car) => car.Max.Y < HighestWithBonnet ? new(0, 1, car.Max.Z - 0.7f) : new(0, 1, car.Max.Z + 0.1f);

    static Template MakeHullDamageable(Template hull) => new(hull.Name, o =>
    {
        hull.Fill(o);
        o.Add<HybridComponentRootBehaviour>();
        o.Add<HybridCarHealth>(h =>
        {
            h.maxHp = StartingHealth.Car;
            h.factionType = FactionType.City;
        });
        AddEffects(o).initialYForce = 7;
    });

    /// <summary>Lets hits and the explosion of a car be seen and heard.</summary>
    public static CarVfxBehaviour AddEffects(SceneObject car) => car.Add<CarVfxBehaviour>(v =>
    {
        v.hitSound = CombatSounds.BulletHit;
        v.explodeSound = CombatSounds.Blast;
    });
}
