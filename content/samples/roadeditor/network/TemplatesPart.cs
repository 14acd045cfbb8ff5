namespace Streethaul.Content.Samples;

/// <summary>Pieces that the user has saved as templates for others.</summary>
sealed class TemplatesPart : NetworkPart<List<PieceRecord>>
{
    public override string Key => "templates";
    public override bool RefersToPieces => false;

    protected override List<PieceRecord>? WriteRecord(EditedNetwork network) => network.Templates.Count > 0 ? network.Templates : null;

    protected override void ReadRecord(List<PieceRecord> record, EditedNetwork network) => network.Templates.AddRange(record);
}
