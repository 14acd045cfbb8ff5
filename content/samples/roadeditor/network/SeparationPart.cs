namespace Streethaul.Content.Samples;

/// <summary>Whether the user has separated all pieces, and where he has removed the road between two ends.</summary>
sealed class SeparationPart : NetworkPart<SeparationPart.Record>
{
    public sealed record Record(bool IsSeparate, List<RoadGap>? Gaps);

    public override string Key => "separation";
    public override bool RefersToPieces => false;
    public override bool IsEditedInPlace => false;

    protected override Record? WriteRecord(EditedNetwork network) =>
        network.IsSeparate || network.Gaps.Count > 0 ? new(network.IsSeparate, network.Gaps) : null;

    protected override void ReadRecord(Record record, EditedNetwork network)
    {
        network.IsSeparate = record.IsSeparate;
        network.Gaps.AddRange(record.Gaps ?? []);
    }
}
