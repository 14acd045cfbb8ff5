/*
 * Carries out requested car explosions in the physics group. A car with a simulated body gets its
 * start time and one throw in the first step, then a small turning impulse in each later step
 * until the spin time is over. A car without PhysicsVelocity only gets the start time.
 * ExplodeIsEnabled separates the first step from the later ones in both systems.
 */
using Streethaul.Sim.Vehicles.Wheels;

namespace Streethaul.Sim.Samples;

/// <summary>Throws an exploding car into the air, where it turns over.</summary>
[CreatedOnRequest]
[RunsIn<PhysicsSimGroup>]
public sealed class CarImpulseExplodeSystem : EntitySystem, IChunkJob
{
    Query updateGroup = null!;
    CarExplodeConfig config = null!;

    protected override void OnCreate()
    {
        updateGroup = Entities.Query().All<CarExplodeRequestedTag, VelocityComponent, LocalTransform, PhysicsMass>()
            .All<PhysicsVelocity, CarStartExplodeComponent>().Valued(PhysicsWorldIndex.Simulated);
        RunsOnlyWith(updateGroup);
        RunsOnlyWith<CarExplodeConfigReference>();
    }

    protected override void OnUpdate()
    {
        config = Entities.Singleton<CarExplodeConfigReference>().Config;
        updateGroup.RunParallel(this);
    }

    public void Execute(Chunk chunk)
    {
        var now = (float)World.Time.ElapsedTime;
        var bodies = chunk.Write<PhysicsVelocity>();
        var explosions = chunk.Write<CarStartExplodeComponent>();
        var velocities = chunk.Read<VelocityComponent>();
        var transforms = chunk.Read<LocalTransform>();
        var masses = chunk.Read<PhysicsMass>();
        foreach (var i in chunk)
        {
            // The car's mass divided by SourceMass. For 4400 kg and a source mass of 2200 it is 2,
            // so an impulse of 20000 becomes 40000, and both cars gain about 9.1 m/s.
            var massFactor = 1 / (config.SourceMass * masses[i].InverseMass);
            if (explosions[i].ExplodeIsEnabled == 0)
            {
                explosions[i].Start(now);
                Throw(ref bodies[i], masses[i], transforms[i], velocities[i].Value, massFactor);
                // With the default settings and steps of 0.02 s, the later steps add about 50
                // times 150, or 7500, to these first 20000.
                if (config.ApplyAngularForce)
                    bodies[i].ApplyAngularImpulse(masses[i], new Vector3(massFactor * config.InitialAngularForce, 0, 0));
            }
            else if (config.ApplyAngularForce && now - explosions[i].EnableTimeStamp < config.ApplyAngularForceTime)
                bodies[i].ApplyAngularImpulse(masses[i], new Vector3(massFactor * config.ConstantAngularForce, 0, 0));
        }
    }

    void Throw(ref PhysicsVelocity body, in PhysicsMass mass, in LocalTransform car, Vector3 velocity, float massFactor)
    {
        var up = new Vector3(0, massFactor * config.InitialYForce, 0);
        // A negative offset puts the push behind the centre, so it lifts the tail and also tips
        // the car.
        body.ApplyImpulse(mass, car, up, car.Position + car.Forward * config.ApplyForceOffset);
        // This push acts at the car's position. At 20 m/s, a multiplier of 10 adds 200 along the
        // travel to the forward impulse, before scaling by mass.
        body.ApplyImpulse(
            mass,
            car,
            massFactor * (car.Forward * config.InitialForwardForce + velocity * config.VelocityMultiplier),
            car.Position);
    }
}

/// <summary>Starts the explosion of cars that have no physics body. Such cars stay where they are.</summary>
[CreatedOnRequest]
[RunsIn<PhysicsSimGroup>]
public sealed class CarImpulseExplodeNoPhysicsSystem : EntitySystem, IChunkJob
{
    Query cars = null!;

    protected override void OnCreate()
    {
        // Leaving out PhysicsVelocity keeps the two systems from handling the same car.
        cars = Entities.Query().All<CarExplodeRequestedTag, CarStartExplodeComponent>().None<PhysicsVelocity>();
        RunsOnlyWith(cars);
    }

    protected override void OnUpdate() => cars.RunParallel(this);

    public void Execute(Chunk chunk)
    {
        var explosions = chunk.Write<CarStartExplodeComponent>();
        // Only cars not yet started are touched; otherwise each step would start the explosion
        // anew.
        foreach (var i in chunk)
            if (explosions[i].ExplodeIsEnabled == 0)
                explosions[i].Start((float)World.Time.ElapsedTime);
    }
}
