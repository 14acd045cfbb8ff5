using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class PieceSettingsTest : EditorTest
{
    public static TheoryData<RoadSegmentType> Kinds => [.. Enum.GetValues<RoadSegmentType>()];

    /// <summary>A piece shows only the settings that it uses. Those that it hides mustn't change it.</summary>
    [Theory]
    [MemberData(nameof(Kinds))]
    public void Hidden_settings_have_no_effect_on_the_piece(RoadSegmentType kind)
    {
        Add(kind, RoadEditorScene.Middle);
        editor.ApplyChanges();
        var before = PlacesInPiece();

        var piece = editor.Network.Pieces[0];
        var settings = PublicSettings.Of(typeof(RoadSegmentCreator));
        RecordField[] hidden = [.. settings.Where(setting => setting.ShowConditionsOf(piece).Any(static isShown => !isShown()))];
        Assert.NotEmpty(hidden);
        foreach (var setting in hidden)
            setting.Write(piece, Other(setting.Read(piece)!));
        PieceSettings.Of(piece, editor)[^1].Changed();
        editor.ApplyChanges();

        Assert.Equal(before, PlacesInPiece());
    }

    /// <summary>Returns the positions of all nodes, waypoints, walkways and lights.</summary>
    string[] PlacesInPiece() =>
    [
        .. editor.Network.Pieces[0].Object.GetInChildren<SceneComponent>()
            .Select(static part => $"{part.GetType().Name} {part.Transform.Position:0.0}"),
    ];

    static object Other(object value) => value switch
    {
        bool isOn => !isOn,
        int count => count + 1,
        float number => number + 3,
        List<bool> switches => switches.ConvertAll(static isOn => !isOn),
        Enum choice => Enum.GetValues(choice.GetType()).Cast<Enum>().First(other => !other.Equals(choice)),
        _ => throw new NotSupportedException($"{value.GetType()}"),
    };
}
