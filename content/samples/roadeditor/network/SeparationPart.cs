namespace Streethaul.Content.Samples;

/// <summary>Whether the user has separated all pieces.</summary>
sealed class SeparationPart : NetworkPart<SeparationPart.Record>
{
    public sealed record Record(bool IsSeparate);

    public override string Key => "separation";
    public override bool RefersToPieces => false;
    public override bool IsEditedInPlace => false;

    protected override Record? WriteRecord(EditedNetwork network) => network.IsSeparate ? new(true) : null;

    protected override void ReadRecord(Record record, EditedNetwork network) => network.IsSeparate = record.IsSeparate;
}
