using System.Numerics;
using Streethaul.Content;
using Streethaul.Entities;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Tiles;

namespace Streethaul.Bench;

/// <summary>Checks whether people keep to the pavement, and leave it only when they may.</summary>
sealed class PavementWatch
{
    /// <summary>Metres by which a person's middle may be over the kerb.</summary>
    const float Tolerance = 0.1f;

    readonly Dictionary<Tile, CentreLines> streets = [];
    readonly HashSet<Entity> onAsphalt = [], before = [], lying = [];
    readonly SortedDictionary<string, int> doing = [];
    int checks, besidePavement;

    public double OnAsphaltPercent => 100.0 * besidePavement / Math.Max(checks, 1);

    /// <summary>How often a person stepped onto a road at a red light. <see cref="LeftAtLight"/> counts all colours.</summary>
    public int LeftAtRed { get; private set; }
    public int LeftAtLight { get; private set; }

    /// <summary>People who were knocked down on the pavement, usually by a car.</summary>
    public int HitOnPavement { get; private set; }
    public int HitOnRoad { get; private set; }

    /// <summary>Activities of the people who were on the asphalt, the most frequent first.</summary>
    public string Doing =>
        string.Join(
            ", ",
            doing.OrderByDescending(each => each.Value).Take(6).Select(each => $"{each.Key} {100.0 * each.Value / besidePavement:0} %"));

    public void Update(EntityManager entities, List<PersonPose> people)
    {
        FollowTiles();
        before.Clear();
        before.UnionWith(onAsphalt);
        onAsphalt.Clear();
        foreach (var person in people)
        {
            var isOnAsphalt = IsAsphalt(person.Position);
            if (isOnAsphalt)
                onAsphalt.Add(person.Person);
            if (!person.Lies)
                lying.Remove(person.Person);
            else if (lying.Add(person.Person))
                CountFall(person.Person);
            if (!person.IsCrossing)
                Count(person, isOnAsphalt);
            else if (isOnAsphalt && person.IsFree && person.IsMoving && !before.Contains(person.Person))
                CheckLight(entities, person.Person);
        }
    }

    /// <summary>
    /// Counts a person who was knocked down. Uses the position at the last check, because the fall may have thrown the person elsewhere.
    /// </summary>
    void CountFall(Entity person)
    {
        if (before.Contains(person))
            HitOnRoad++;
        else
            HitOnPavement++;
    }

    void Count(PersonPose person, bool isOnAsphalt)
    {
        checks++;
        if (!isOnAsphalt)
            return;
        besidePavement++;
        var what = person.IsFree ? $"{person.State.ActionState}" : "fleeing or lying";
        doing[what] = doing.GetValueOrDefault(what) + 1;
    }

    void CheckLight(EntityManager entities, Entity person)
    {
        ref readonly var destination = ref entities.Read<DestinationComponent>(person);
        var place = entities.Read<LocalTransform>(person).Position;
        var hasJustLeft = Vector3.Distance(place, destination.PreviousDestination) < Vector3.Distance(place, destination.Value);
        if (!hasJustLeft || !entities.TryRead(destination.PreviousLightEntity, out LightHandlerComponent light))
            return;
        LeftAtLight++;
        if (light.State == LightState.Red)
            LeftAtRed++;
    }

    bool IsAsphalt(Vector3 place)
    {
        foreach (var lines in streets.Values)
            if (lines.DistanceTo(place, StreetPieces.HalfAsphalt) < StreetPieces.HalfAsphalt - Tolerance)
                return true;
        return false;
    }

    void FollowTiles()
    {
        HashSet<Tile> standing = [];
        TileData.ForAllTiles((Tile tile) =>
        {
            if (!tile.IsFurnished)
                return;
            standing.Add(tile);
            if (streets.ContainsKey(tile))
                return;
            streets[tile] = new CentreLines();
            streets[tile].AddStreets(tile);
        });
        foreach (var tile in streets.Keys.Where(tile => !standing.Contains(tile)).ToArray())
            streets.Remove(tile);
    }
}
