/*
 * Tries the rules that watch people and cars on scenes that are pure functions of time.
 * ShownMoments.Judge samples such a scene at regular steps, runs the rules on each moment and
 * returns the kinds of faults found. The table of planted faults feeds one theory, which expects
 * exactly the planted kind. The other scenes come close to a fault but are allowed, so they must
 * give nothing, except those of people who never come down. The rules for the numbers of a town
 * get made-up counts instead of scenes.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Xunit;

namespace Streethaul.Tests;

/// <summary>
/// Each rule of ./bench watch finds a fault that is planted for it, and none where people and cars do what they always do.
/// </summary>
public class SightRulesTest
{
    const float Pace = 1.4f; // metres a second

    /// <summary>
    /// Must match the rule's text exactly, since faults are compared as strings.
    /// </summary>
    const string OffGround = "a person floats in the air or is sunk into the ground";

    /// <summary>
    /// Town gives everybody who is there at a given second, and Seconds is how long the scene is
    /// played. It has to outlast the time that a rule allows: standing about for three minutes
    /// needs 190 seconds. MovesLegs and TurnsWheels hold for the whole scene.
    /// </summary>
    sealed record Planted(string Fault, Func<float, Seen[]> Town, float Seconds = 20, bool MovesLegs = true, bool TurnsWheels = true);

    /// <summary>
    /// Each key names a test case. A scene may break only its own rule, because a second kind of
    /// fault fails the test too. Thus somebody who stands still also needs MovesLegs: false, or he
    /// would walk on the spot. Leaps are made by skipping time: 3 / Pace is about 2.14 seconds,
    /// which at 1.4 m/s gives 3 m, and one second skipped by a car gives 12 m. People and cars that
    /// share a scene need different numbers if the rules are to tell them apart.
    /// </summary>
    static readonly Dictionary<string, Planted> planted = new()
    {
        ["somebody 10 m up"] = new(OffGround, static time => [Walker(time, height: 10)]),
        ["somebody 2 m in the ground"] = new(OffGround, static time => [Walker(time, height: -2)]),
        ["somebody in the ground up to the knees"] = new(OffGround, static time => [Walker(time, height: -0.4f)]),
        ["somebody who walks above the ground"] = new(OffGround, static time => [Walker(time, height: 0.4f)]),
        ["a car in the ground up to the bumper"] = new(
            "a car floats in the air or is sunk into the ground",
            static time => [Driver(time) with { Place = Driver(time).Place - 0.4f * Vector3.UnitY }]),
        ["a car in the air"] = new(
            "a car floats in the air or is sunk into the ground",
            static time => [Driver(time) with { Place = Driver(time).Place + Vector3.UnitY }]),
        ["a leap of 3 m"] = new("a person jumps", static time => [Walker(time < 5 ? time : time + 3 / Pace)]),
        ["a car that leaps"] = new("a car jumps", static time => [Driver(time < 5 ? time : time + 1)]),
        ["somebody who comes out of nothing"] = new("a person appears in view", static time => time < 5 ? [] : [Walker(time)]),
        ["a car that is gone"] = new("a car vanishes in view", static time => time < 5 ? [Driver(time)] : []),
        ["a circle of 1 m"] = new(
            "a person walks in circles or to and fro",
            static time =>
            [
                ShownMoments.Person(new Vector3(MathF.Sin(Pace * time), 0, MathF.Cos(Pace * time))) with
                {
                    Rotation = Rotations.Look(new Vector3(MathF.Cos(Pace * time), 0, -MathF.Sin(Pace * time))),
                },
            ]),
        ["steps on the spot"] = new("a person walks on the spot", static _ => [ShownMoments.Person(default)]),
        ["somebody who stops for good"] = new(
            "a person stands about for three minutes",
            static _ => [Walker(0)],
            Seconds: 190,
            MovesLegs: false),
        ["somebody who walks backwards"] = new(
            "a person walks backwards",
            static time => [Walker(time) with { Rotation = Rotations.Look(-Vector3.UnitX) }]),
        ["somebody who walks sideways"] = new(
            "a person walks sideways",
            static time => [Walker(time) with { Rotation = Rotations.Look(Vector3.UnitZ) }]),
        ["two who walk through each other"] = new(
            "a person walks through another",
            static time => [Walker(time), Walker(19.9f - time, number: 2) with { Rotation = Rotations.Look(-Vector3.UnitX) }]),
        ["still legs"] = new("a person slides", static time => [Walker(time)], MovesLegs: false),
        ["a car like a top"] = new("a car turns on the spot", static time => [ShownMoments.Car(default, 40 * time)]),
        ["a trailer that turns although its truck stands"] = new(
            "a car turns on the spot",
            static time => [Trailer(40 * time) with { Place = -3.2f * Trailer(40 * time).Forward }]),
        ["a car that can't decide"] = new(
            "a car shunts to and fro",
            static time => [ShownMoments.Car(new Vector3(0, 0, 2 * MathF.Sin(time)))],
            Seconds: 40),
        ["two cars in one place"] = new(
            "a car stands in another",
            static time => [Driver(time), Driver(time, number: 2) with { Place = Driver(time).Place + new Vector3(1, 0, 1) }]),
        ["a person who walks through another"] = new(
            "a person stands in another",
            static time => [Walker(time), Walker(time * 0.9f, number: 2)],
            Seconds: 3),
        ["a person in a car"] = new(
            "a person stands in a car",
            static time => [Walker(time), ShownMoments.Car(Walker(time).Place)],
            Seconds: 10),
        ["somebody who was run over"] = new(
            "a person is knocked down",
            static _ => [ShownMoments.Person(default) with { Lies = true, Rests = true }]),
        ["a car on its side"] = new(
            "a car lies on its side for a minute",
            static _ => [ShownMoments.Car(default) with { Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, 1.5f) }],
            Seconds: 70),
        ["a car that never drives on"] = new(
            "a car stands in the street for two minutes",
            static _ => [ShownMoments.Car(default)],
            Seconds: 130),
        ["a car that ignores its light"] = new(
            "a car drives past a red light",
            static time => [Driver(time) with { StopLine = Line(isRed: true) }]),
        ["a car at walking pace"] = new(
            "a car crawls along a free street",
            static time => [ShownMoments.Car(new Vector3(0, 0, 1.1f * time))],
            Seconds: 30),
        ["a car at 7 km/h"] = new(
            "a car crawls along a free street",
            static time => [ShownMoments.Car(new Vector3(0, 0, 1.94f * time))],
            Seconds: 40),
        ["a car that drives through somebody"] = new(
            "a car drives through a person",
            static time => [Driver(time, number: 2), ShownMoments.Person(new Vector3(0, 0, 60))],
            MovesLegs: false),
        ["green for two streets that cross"] = new(
            "crossing streets have green at once",
            static _ =>
            [
                Driver(time: 4) with { StopLine = Line(isRed: false) },
                ShownMoments.Car(new Vector3(-15, 0, 70), degrees: 90) with
                {
                    Who = new Entity(2, 1),
                    Vehicle = new Entity(2, 1),
                    StopLine = new(new Vector3(-8, 0, 70), Vector3.UnitX, IsRed: false, IsGreen: true),
                },
            ]),
        ["wheels that slide over the ground"] = new(
            "a car drives on wheels that don't turn",
            static time => [Driver(time * time / 20)],
            TurnsWheels: false),
        ["a bus that never opens"] = new(
            "a bus leaves people behind and doesn't open",
            static time => [Bus(time), WaitsAtStop(metres: 50, number: 2), WaitsAtStop(metres: 100, number: 3)],
            MovesLegs: false),
        ["a car that darts a metre aside"] = new(
            "a car darts aside and back",
            static time => [Driver(time) with { Place = Driver(time).Place + Vector3.UnitX * Bump(time - 5, seconds: 1.5f) }]),
        ["somebody who is gone when a car has hit him"] = new(
            "a person is knocked down",
            static time => time < 5 ? [ShownMoments.Person(ShownMoments.Door), DriverAtDoor(time)] : [DriverAtDoor(time)],
            MovesLegs: false),
    };

    /// <summary>
    /// Taken from the keys, so a new entry in the table becomes a test case by itself.
    /// </summary>
    public static TheoryData<string> PlantedNames => [.. planted.Keys];

    /// <summary>
    /// Walks along +X and faces that way, and is at x = 0 at time 0. After 5 seconds he is at x =
    /// 7. A time that runs backwards makes him walk towards -X, but he still faces +X unless the
    /// caller turns him. The rules follow a person by the number, so it must stay the same
    /// throughout a scene.
    /// </summary>
    static Seen Walker(float time, float height = 0, int number = 1) =>
        ShownMoments.Person(new Vector3(Pace * time, height, 0)) with
        {
            Who = new Entity(number, 1),
            Rotation = Rotations.Look(Vector3.UnitX),
        };

    /// <summary>
    /// Drives along +Z at 12 m/s, about 43 km/h. Who and Vehicle are the same entity, which makes
    /// it a vehicle of its own and not a part of another one.
    /// </summary>
    static Seen Driver(float time, int number = 1) =>
        ShownMoments.Car(new Vector3(0, 0, 12 * time)) with { Who = new Entity(number, 1), Vehicle = new Entity(number, 1) };

    /// <summary>Reaches the door after five seconds.</summary>
    static Seen DriverAtDoor(float time) => Driver(time, number: 2) with { Place = ShownMoments.Door + Driver(time - 5).Place };

    /// <summary>
    /// Never slows down: it passes a stop at 50 m after about 4.2 seconds and one at 100 m after
    /// about 8.3.
    /// </summary>
    static Seen Bus(float time) => Driver(time) with { IsBus = true };

    /// <summary>
    /// Stands 3 m beside the line along which the bus drives. The number must differ from the
    /// bus's, which is 1. HasReasonToStand is set because waiting for a bus is not standing about.
    /// </summary>
    static Seen WaitsAtStop(float metres, int number) => ShownMoments.Person(new Vector3(3, 0, metres)) with
    {
        Who = new Entity(number, 1),
        WaitsAtStop = true,
        HasReasonToStand = true,
    };

    /// <summary>
    /// Lies across the way of Driver, whose middle reaches it after 5 seconds. The light is either
    /// red or green here, never neither.
    /// </summary>
    static StopLineAhead Line(bool isRed) => new(new Vector3(0, 0, 60), Vector3.UnitZ, isRed, IsGreen: !isRed);

    /// <summary>Grows from 0 to 1 and back within this time.</summary>
    static float Bump(float time, float seconds) => MathF.Pow(MathF.Sin(MathF.PI * Math.Clamp(time / seconds, 0, 1)), 2);

    /// <summary>
    /// Who is entity 1 but Vehicle is entity 2, so it counts as a part of a vehicle that isn't in
    /// the scene itself. It turns about its own middle unless the caller moves its place as well.
    /// </summary>
    static Seen Trailer(float degrees) => ShownMoments.Car(default, degrees) with { Vehicle = new Entity(2, 1) };

    [Theory]
    [MemberData(nameof(PlantedNames))]
    public void A_planted_fault_is_found(string name)
    {
        // The order of these names must follow that of the record's parameters.
        var (fault, town, seconds, movesLegs, turnsWheels) = planted[name];
        // Compares the whole collection, so a missing fault and an additional one both fail.
        Assert.Equal([fault], ShownMoments.Judge(SightRule.ForUntouchedTown(), seconds, town, _ => movesLegs, turnsWheels));
    }

    [Fact]
    public void A_car_may_turn_a_corner_wait_at_a_light_and_back_out_of_its_place()
    {
        // Drives 50 m, waits for 90 seconds and drives on. The wait stays below the two minutes
        // after which a standing car is a fault.
        Assert.Empty(Judge(150, static time => At(time < 5 ? 10 * time : time < 95 ? 50 : 50 + 10 * (time - 95))));
        // Backs out 8 m in 4 seconds, then drives forward, slowly at first. The pieces meet at -8
        // m and -4 m, so there is no jump, and a single change of direction is not yet shunting to
        // and fro.
        Assert.Empty(Judge(30, static time => At(time < 4 ? -2 * time : time < 6 ? -16 + 2 * time : 8 * time - 52)));
        // Stands for 400 seconds, far more than two minutes, but Rests is set until it drives off.
        Assert.Empty(Judge(600, static time => At(8 * MathF.Max(0, time - 400)) with { Rests = time < 400 }));
        // A circle with a radius of 5 m at 5 m/s. At time 0 the car is at +Z and moves towards +X,
        // hence the 90 degrees. From then on the heading grows by one radian a second, just as the
        // direction of travel does.
        Assert.Empty(Judge(
            10,
            static time => ShownMoments.Car(5 * new Vector3(MathF.Sin(time), 0, MathF.Cos(time)), 90 + time * 180 / MathF.PI)));
        // The truck turns off, and draws a small trailer round.
        Assert.Empty(Judge(10, static time => Trailer(degrees: 20 * MathF.Min(time, 4)) with { Extents = new(0.85f, 0.5f, 1.2f) }));

        // The car faces +Z, so it drives backwards whenever metres gets smaller.
        static Seen At(float metres) => ShownMoments.Car(new Vector3(0, 0, metres));

        static IReadOnlyCollection<string> Judge(float seconds, Func<float, Seen> car) =>
            ShownMoments.Judge(SightRule.ForUntouchedTown(), seconds, time => [car(time)]);
    }

    [Fact]
    public void A_car_may_clear_a_junction_at_red_follow_a_slow_one_and_drive_round_something()
    {
        // It stands with its front beyond the line. The light was green when it came, or turns green before it drives on.
        Assert.Empty(Judge(static time => [StandsOnLine(time) with { StopLine = Line(isRed: time > 8) }]));
        // The light is red when the car comes to stand on the line, but has been green for 3
        // seconds when it drives on at 15.
        Assert.Empty(Judge(static time => [StandsOnLine(time) with { StopLine = Line(isRed: time < 12) }]));
        // Passes the red light just like the planted car that ignores it. The only difference is
        // that this one belongs to another vehicle.
        Assert.Empty(Judge(static time => [Driver(time) with { Vehicle = new Entity(2, 1), StopLine = Line(isRed: true) }]));
        // Both go at 1.2 m/s, a pace that is a fault on a free street. The rear one has the other
        // 8 m ahead of it, and the front one is excused by Rests.
        Assert.Empty(Judge(static time =>
            [Slow(time, 1), Slow(time, 2) with { Place = Slow(time, 2).Place + 8 * Vector3.UnitZ, Rests = true }]));
        // Swerves 3 m, but takes 7 seconds for it. The planted car that darts aside moves 1 m
        // within 1.5 seconds.
        Assert.Empty(Judge(static time => [DrivesRound(time)]));

        // Stops with its middle at 4.9 * 12 = 58.8 m. Its front is 2.1 m further, at 60.9 m, just
        // beyond the line at 60. It stands from 5 to 15 seconds, and the three pieces join without
        // a jump.
        static Seen StandsOnLine(float time) => Driver(time < 5 ? time - 0.1f : time < 15 ? 4.9f : time - 10.1f);

        static Seen Slow(float time, int number) => Driver(time * 0.1f, number);

        // The heading comes from the way that the car covers in the next tenth of a second, so
        // that it doesn't slide sideways. X comes first in Atan2 because a car at 0 degrees faces
        // +Z.
        static Seen DrivesRound(float time)
        {
            var (place, next) = (Place(time), Place(time + 0.1f));
            return ShownMoments.Car(place, MathF.Atan2(next.X - place.X, next.Z - place.Z) * 180 / MathF.PI);
        }

        // Leaves the straight line at 5 seconds, is 3 m aside at 8.5 and back at 12.
        static Vector3 Place(float time) => new(3 * Bump(time - 5, seconds: 7), 0, 12 * time);

        static IReadOnlyCollection<string> Judge(Func<float, Seen[]> town) => ShownMoments.Judge(SightRule.ForUntouchedTown(), 40, town);
    }

    [Fact]
    public void Somebody_may_come_out_of_a_door_wait_for_a_bus_and_be_thrown_into_the_air()
    {
        // Appears at the door at 3 seconds, walks until 20 and then stands for over six minutes.
        // That is more than the three minutes allowed, so it passes only because HasReasonToStand
        // is set. The legs stop together with the walking, or he would slide or walk on the spot.
        Assert.Empty(ShownMoments.Judge(
            SightRule.ForUntouchedTown(),
            400,
            static time => time < 3 ? [] : [FromDoor(MathF.Min(time, 20)) with { HasReasonToStand = time > 20 }],
            static time => time < 20));
        // The second one appears where the first was a moment ago.
        Assert.Empty(ShownMoments.Judge(SightRule.ForUntouchedTown(), 10, static time => time < 3 ? [] : time < 3.5f
            ? [FromDoor(time)]
            : [FromDoor(time), FromDoor(time - 0.35f) with { Who = new Entity(2, 1) }]));
        // Flies up to 5 m at 1 second and lands at 2. Max keeps him on the ground from then on.
        Assert.Empty(ShownMoments.Judge(
            SightRule.ForDisturbedTown(),
            10,
            static time => [ShownMoments.Person(new Vector3(3 * time, MathF.Max(0, time * (2 - time) * 5), 0)) with { Rests = true }]));

        // Is exactly at the door at 3 seconds, so scenes must not show him earlier.
        static Seen FromDoor(float time) => Walker(time - 3) with { Place = ShownMoments.Door + Walker(time - 3).Place };
    }

    /// <summary>At the second of three stops, somebody gets in.</summary>
    [Fact]
    public void A_full_bus_may_leave_people_behind_once()
    {
        Assert.Empty(ShownMoments.Judge(SightRule.ForUntouchedTown(), 20, Moment, static _ => false));

        // The bus passes the stops after about 4.2, 8.3 and 12.5 seconds. Person 4 is gone from
        // 8.5 seconds on, when the bus is 2 m past the second stop, and so seems to have got in.
        // Without that, passing two stops in a row would be the planted fault of a bus that never
        // opens.
        static Seen[] Moment(float time)
        {
            // Bus and people are all moved by the same offset, so their distances stay as they
            // were. It puts the place of person 4, (3, 0, 100), right on the door.
            Seen[] seen = [Bus(time), WaitsAtStop(metres: 50, number: 2), WaitsAtStop(metres: 150, number: 3)];
            return [.. seen.Select(ToDoor), .. time < 8.5f ? [ToDoor(WaitsAtStop(metres: 100, number: 4))] : Array.Empty<Seen>()];
        }

        // The second stop is where people may vanish.
        static Seen ToDoor(Seen one) => one with { Place = one.Place + ShownMoments.Door - new Vector3(3, 0, 100) };
    }

    /// <summary>
    /// The first walker steps back about 1 m between 10 and 10.7 seconds while still facing
    /// forward, then goes on from there. The second comes towards him 0.45 m aside, and they meet
    /// after 4.5 seconds at x = 6.3. Both walk 0.15 m above the ground, as on a kerb, while 0.4 m
    /// is a planted fault.
    /// </summary>
    [Fact]
    public void People_may_pass_each_other_closely_on_a_kerb_and_step_back_before_a_car() =>
        Assert.Empty(ShownMoments.Judge(
            SightRule.ForUntouchedTown(),
            15,
            static time =>
            [
                Walker(time < 10 ? time : time < 10.7f ? 20 - time : time - 1.4f, height: 0.15f),
                Walker(9 - time, height: 0.15f, number: 2) with
                {
                    Place = new Vector3(Pace * (9 - time), 0.15f, 0.45f),
                    Rotation = Rotations.Look(-Vector3.UnitX),
                },
            ]));

    /// <summary>
    /// These heights are faults in an untouched town too. Unlike somebody who is thrown and lands
    /// after 2 seconds, these two stay where they are for 20.
    /// </summary>
    [Theory]
    [InlineData(10)]
    [InlineData(-2)]
    public void Whoever_does_not_come_down_is_found_in_a_disturbed_town_too(float height) =>
        Assert.Equal([OffGround], ShownMoments.Judge(SightRule.ForDisturbedTown(), 20, time => [Walker(time, height)]));

    /// <summary>
    /// The second car is 0.9 m higher than the first and overlaps it from above. Side by side on
    /// the ground, the same offset is a planted fault in an untouched town.
    /// </summary>
    [Fact]
    public void A_car_may_be_thrown_onto_another() =>
        Assert.Empty(ShownMoments.Judge(
            SightRule.ForDisturbedTown(),
            8,
            static time => [Driver(time), Driver(time, number: 2) with { Place = Driver(time).Place + new Vector3(1, 0.9f, 1) }]));

    [Theory]
    [InlineData("cars get fewer and fewer", -1, 0, 0)]
    [InlineData("entities get more and more", 0, 10, 0)]
    [InlineData("cars are suddenly gone", 0, 0, -34)]
    public void Numbers_of_a_town_may_only_vary(string fault, int carsAMinute, int entitiesAMinute, int carsAtEnd)
    {
        // Ordinary variation alone must give nothing, or the next check would prove little.
        Assert.Empty(Count(0, 0, 0));
        // Other kinds may be found as well, so this asks only whether the expected one is among
        // them.
        Assert.Contains(fault, Count(carsAMinute, entitiesAMinute, carsAtEnd));
    }

    /// <summary>
    /// Plays 16 minutes of made-up counts. The faults read the same time variable that the loop
    /// moves on, so both agree on the moment.
    /// </summary>
    static IReadOnlyCollection<string> Count(int carsAMinute, int entitiesAMinute, int carsAtEnd)
    {
        var time = 0.0;
        var faults = new Faults(() => time, static (_, detail) => detail, static (_, _) => false);
        var numbers = new NumbersStay();
        for (; time < 960; time += NumbersStay.SecondsBetween)
        {
            // The cast comes first, so these are whole-number divisions. The second value climbs
            // from 0 to 6 and starts again every 70 seconds: at 130 seconds, minute is 2 and some
            // is 60 / 10 = 6.
            var (minute, some) = ((int)time / 60, (int)time % 70 / 10);
            // The loss at the end applies only after 900 seconds. With -34, the 50 to 56 cars drop
            // to between 16 and 22.
            var cars = 50 + carsAMinute * minute + some + (time > 900 ? carsAtEnd : 0);
            numbers.Add(time, new TownNumbers(cars, 120 + some, 1500 + entitiesAMinute * minute + 5 * some, 1000, 30), faults);
        }
        // Comes after the last count and before the kinds are read, so that faults reported at the
        // end are included.
        numbers.End(faults);
        return faults.Kinds;
    }
}
