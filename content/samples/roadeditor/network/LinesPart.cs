using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content.Samples;

/// <summary>
/// The lines that the user has drawn, each for the middle of a street. Usually they are removed when the streets are built.
/// </summary>
sealed class LinesPart : NetworkPart<List<LinesPart.Line>>
{
    public sealed record Line(string Name, List<Vector3> Points);

    public override string Key => "lines";
    public override bool RefersToPieces => false;

    public static DrawnStreet[] Of(EditedNetwork network) => [.. network.Roads.looseParts!.GetInChildren<DrawnStreet>()];

    public static DrawnStreet Add(EditedNetwork network, string name) =>
        network.Root.Scene.Create(name, network.Roads.looseParts!).Add<DrawnStreet>();

    protected override List<Line>? WriteRecord(EditedNetwork network) =>
        Of(network) is { Length: > 0 } lines ? [.. lines.Select(static line => new Line(line.Name, line.Points))] : null;

    protected override void ReadRecord(List<Line> record, EditedNetwork network)
    {
        foreach (var line in record)
            Add(network, line.Name).Points.AddRange(line.Points);
        foreach (var piece in network.Root.GetInChildren<RSSceneBinding>())
            piece.RestoreSceneObjectByName();
    }
}
