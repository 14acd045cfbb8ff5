/*
 * Finds settings that get lost between an author's config object and the records built from it.
 * Each test passes a config object and a function that builds the records to WithoutEffect, which
 * changes one member at a time, rebuilds the records and compares them as text. Get, Set and
 * Changed handle a member by reflection, and Text flattens a record. The names that come back are
 * those of settings without effect, and they must match a short list of known exceptions.
 */
using System.Collections;
using System.Numerics;
using System.Reflection;
using Streethaul.Engine;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;
using Xunit;
using CarType = Streethaul.Sim.Traffic.EntityType;

namespace Streethaul.Tests.Sim;

/// <summary>An author's settings are copied into records that the running systems read. Each one has to arrive there.</summary>
public class SettingsArriveTest
{
    [Fact]
    public void Each_setting_of_cars_changes_what_the_systems_read()
    {
        // Cars of this type use all the settings.
        var settings = new TrafficSettings { TrafficSettingsConfig = new() { EntityType = CarType.PureEntityCustomPhysics } };
        // These two may change without any effect on the records. The comparison is by sequence,
        // so the names stand in the order in which reflection returns the members.
        string[] readInPlace = [nameof(TrafficCarSettingsConfig.SceneEntityType), nameof(TrafficCarSettingsConfig.JobSystem)];
        // The function is called again for each change, so it must read the very object that is
        // passed as the first argument.
        Assert.Equal(readInPlace, WithoutEffect(settings.TrafficSettingsConfig, () =>
        [
            TrafficCommonSettingsAuthoring.CreateBlobStatic(settings),
            TrafficSettingsAuthoring.CreateBlobStatic(settings),
            TrafficRotationCurveAuthoring.CreateBlobStatic(settings)
        ]));
    }

    [Fact]
    public void Each_setting_of_pedestrians_changes_what_the_systems_read()
    {
        var settings = new PedestrianSpawnerConfigHolder { pedestrianSettingsConfig = new() };
        // Changed alone, these three leave both records below as they were. A further name in the
        // result means that a setting no longer arrives.
        string[] copiedWithOthers =
        [
            nameof(PedestrianSettingsConfig.achieveDistance),
            nameof(PedestrianSettingsConfig.talkingPedestrianSpawnChance),
            nameof(PedestrianSettingsConfig.minMaxTalkTime)
        ];
        Assert.Equal(copiedWithOthers, WithoutEffect(settings.pedestrianSettingsConfig, () =>
        [
            PedestrianSettingsConfigAuthoring.CreateConfigBlob(settings.pedestrianSettingsConfig, new(), pedestrianSkinInfoProvider: null),
            PedestrianMiscConversionSettingsAuthoring.CreateBlobStatic(settings)
        ]));
    }

    /// <summary>Changes each setting alone, and returns the names of those after which all records are as before.</summary>
    static IEnumerable<string> WithoutEffect(object settings, Func<object[]> copy)
    {
        // The reference text, built while all settings have their usual values. As this is an
        // iterator, nothing runs until the caller enumerates the result.
        var usual = Text(copy());
        // DeclaredOnly leaves out inherited members, so settings of a base class are not tried.
        foreach (var member in settings.GetType().GetMembers(BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly))
        {
            // The kind of member is checked first because Get casts whatever is not a field to a
            // property. Members whose value Changed cannot vary, such as strings and nulls, are
            // skipped and not reported.
            if (member is not (FieldInfo or PropertyInfo { CanWrite: true }) || Changed(Get(member, settings)) is not { } other)
                continue;
            var before = Get(member, settings);
            Set(member, settings, other);
            if (Text(copy()) == usual)
                yield return member.Name;
            // Puts the value back so that the next member is again changed alone. After a yield
            // this runs only when the caller asks for the next name, so the result has to be
            // enumerated to its end.
            Set(member, settings, before);
        }
    }

    static object? Get(MemberInfo member, object of) =>
        member is FieldInfo field ? field.GetValue(of) : ((PropertyInfo)member).GetValue(of);

    static void Set(MemberInfo member, object of, object? value)
    {
        if (member is FieldInfo field)
            field.SetValue(of, value);
        else
            ((PropertyInfo)member).SetValue(of, value);
    }

    /// <summary>
    /// Gives a different value of the same type: true becomes false, 5 becomes 6, the range (1, 2)
    /// becomes (2, 3), and an enum takes its first value unequal to the present one. An enum with a
    /// single value would make First throw. Null means that the type is not handled.
    /// </summary>
    static object? Changed(object? value) => value switch
    {
        bool isOn => !isOn,
        int number => number + 1,
        float number => number + 1,
        Vector2 range => range + Vector2.One,
        Curve => new Curve(new CurveKey(0, 0.5f)),
        Enum choice => Enum.GetValues(choice.GetType()).Cast<object>().First(other => !other.Equals(choice)),
        _ => null
    };

    /// <summary>
    /// Strings are enumerable too, so their case must come before that of lists. Lists are joined
    /// with spaces, so [1, 2] gives "1 2". Other objects are walked field by field, private ones
    /// included, which also reaches the fields behind properties; a cycle of references would never
    /// end. Structs count by their ToString.
    /// </summary>
    static string Text(object? value) => value switch
    {
        null or string or ValueType => $"{value}",
        IEnumerable list => string.Join(' ', list.Cast<object?>().Select(Text)),
        _ => string.Join(' ', value.GetType().GetFields(BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance)
            .Select(field => Text(field.GetValue(value))))
    };
}
