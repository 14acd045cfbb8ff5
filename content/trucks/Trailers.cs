/*
 * Builds each trailer from a template whose delegate, Fill, equips a scene object with its body,
 * boxes, meshes, wheels, hitch, sounds and lights. Fill goes in order of need: the body, kingpin
 * and wheels come first because the hitch takes them, and the hitch comes before the sound and the
 * lights that refer to it. The mass given to Make also decides the springs, since KingpinShare
 * splits it between the truck and the trailer's own wheels.
 */
namespace Streethaul.Content;

using static TrailerShape;

/// <summary>The trailers, which can be coupled to the player's truck.</summary>
public static class Trailers
{
    public static readonly Template
        TrailerBox = Make(TrailerModels.TrailerBox, 9000),
        TrailerBoxRefrigerated = Make(TrailerModels.TrailerBoxRefrigerated, 10000),
        Dumper = Make(TrailerModels.Dumper, 12000),
        OilTanker = Make(TrailerModels.OilTanker, 12000);

    /// <summary>
    /// Has to stay below the templates: static fields are set from top to bottom, so further up it
    /// would store nulls.
    /// </summary>
    public static readonly IReadOnlyDictionary<eCargoType, Template> ByCargo = new Dictionary<eCargoType, Template>
    {
        [eCargoType.TrailerBox] = TrailerBox,
        [eCargoType.TrailerBoxRefrigerated] = TrailerBoxRefrigerated,
        [eCargoType.Dumper] = Dumper,
        [eCargoType.OilTanker] = OilTanker,
    };

    static readonly Vector3 centerOfMass = new(0, 1.3f, -5.2f);

    /// <summary>Share of the trailer's weight that rests on the truck.</summary>
    static float KingpinShare => 1 - centerOfMass.Z / MiddleAxle;

    /// <summary>
    /// Z of the second pair of wheels, taken as the point where the axles bear their load.
    /// KingpinShare is the lever rule about z = 0: if this were -8, the share would be 1 - 5.2 / 8
    /// = 0.35.
    /// </summary>
    static float MiddleAxle => Wheels[2].Z;

    /// <summary>
    /// Only wraps Fill in a delegate. If the template fields called Fill directly, it would find
    /// centerOfMass still zero, as that is set further down.
    /// </summary>
    static Template Make(Mesh model, float mass) => new(model.Name, o => Fill(o, model, mass));

    static void Fill(SceneObject o, Mesh model, float mass)
    {
        o.Layer = Layers.Trailer;
        var body = o.Add<Body>(b =>
        {
            b.Mass = mass;
            b.CenterOfMass = centerOfMass;
            b.CanSleep = false;
            b.Friction = 0.2f;
        });
        Parts.AddBox(o, LoadBox);
        Parts.AddBox(o, UndersideBox);
        o.Add<KeepsUpright>(k => k.body = body);
        Parts.AddMesh(o, model, TruckMaterials.Plain);
        Parts.AddMesh(o, TrailerLamps.Glass, TruckMaterials.Plain);
        Parts.AddShadowless(o, GroundShade.Trailer, TruckMaterials.Shade);
        var kingpin = Parts.AddChild(o, "Kingpin", Kingpin).Transform;
        var wheels = AddWheels(o, mass);
        var hitch = o.Add<TrailerHitch>(h =>
        {
            h.trailerBody = body;
            h.kingpin = kingpin;
            h.wheels = Array.ConvertAll(wheels, w => w.Wheel);
            // Half of the kingpin's load goes to each rear wheel: with a share of 0.35, a mass of
            // 9000 adds 1575 to RearWheelLoad.
            var rear = Springs.For(PlayerTruck.RearWheelLoad + mass * KingpinShare / 2);
            h.truckRearSpringWhenCoupled = rear.Rate;
            h.truckRearDamperWhenCoupled = rear.Damper;
        });
        o.Add<HitchSound>(c =>
        {
            c.Hitch = hitch;
            c.Source = TruckSounds.Source(o, "Hitch", Kingpin, Sounds.Hitch, 0.6f);
        });
        TruckSounds.AddHits(o, centerOfMass);
        o.Add<CollisionPenaltyForwarder>();
        o.Add<RollsUpAwnings>(a => a.Box = LoadBox);
        o.Add<TrailerLights>(l =>
        {
            l.hitch = hitch;
            l.tail = Parts.AddLamps(o, TrailerLamps.Tail, TrailerLamps.TailHalo);
            l.brake = Parts.AddLamps(o, TrailerLamps.Brake, TrailerLamps.BrakeHalo);
            l.left = Parts.AddLamps(o, TrailerLamps.IndicatorLeft, TrailerLamps.HaloLeft);
            l.right = Parts.AddLamps(o, TrailerLamps.IndicatorRight, TrailerLamps.HaloRight);
        });
    }

    static ShownWheel[] AddWheels(SceneObject o, float mass)
    {
        // The wheels share evenly what the kingpin doesn't carry, so the two parts add up to mass.
        var load = mass * (1 - KingpinShare) / Wheels.Length;
        var wheels = Array.ConvertAll(
            Wheels,
            at => Parts.AddWheel(o, at, load, WheelRadius, at.X < 0 ? WheelModel.Left : WheelModel.Right, TruckMaterials.Plain));
        o.Add<RollingWheels>(r => r.wheels = wheels);
        // Relies on Wheels listing the left and right wheel of each axle in turn. The callback
        // captures i itself, so it has to run before the next round.
        for (var i = 0; i < wheels.Length; i += 2)
            o.Add<TruckAntiRollBar>(bar =>
            {
                bar.leftWheel = wheels[i].Wheel;
                bar.rightWheel = wheels[i + 1].Wheel;
            });
        return wheels;
    }
}
