namespace Streethaul.Common;

/// <summary>A rule for what an onlooker sees. It is checked four times a second.</summary>
abstract class SightRule
{
    public const float SecondsBetween = 0.25f;

    /// <summary>What holds as long as nobody interferes.</summary>
    public static SightRule[] ForUntouchedTown() =>
    [
        new AllStandOnGround(longestFall: 2), new AllStandApart(), new NobodyJumps(), new NobodyPopsUp(), new NobodyIsRunOver(),
        new PeopleGetSomewhere(), new PeopleDontSlide(),
        new PeopleMoveOn(), new PeopleWalkForward(), new PeoplePassEachOther(),
        new CarsMoveOn(), new CarsStandOnWheels(), new CarsTurnAsTheyDrive(), new CarsDontShunt(),
        new CarsStopAtRed(), new CarsKeepPace(), new CarsKeepTheirLine(),
        new GreenTakesTurns(), new WheelsTurn(), new BusesLetPeopleIn(),
    ];

    /// <summary>What holds even if people and cars are thrown about. A car may land on another one.</summary>
    public static SightRule[] ForDisturbedTown() =>
    [
        new AllStandOnGround(longestFall: 10, onlyInView: true), new AllStandApart(), new PeopleGetSomewhere(), new CarsMoveOn(),
        new CarsStandOnWheels(),
    ];

    public abstract void Check(Sight sight, Faults faults);
}
