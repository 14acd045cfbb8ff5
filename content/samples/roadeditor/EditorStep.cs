namespace Streethaul.Content.Samples;

/// <summary>
/// What the user has changed since the last step was saved. If the step fails, this is dropped as a whole, so that nothing of it affects
/// the next one.
/// </summary>
sealed class EditorStep
{
    public HashSet<NetworkPart> Changed { get; } = [];

    /// <summary>Whether the changed parts have to be read again, to be as they will be when the saved network is read.</summary>
    public bool NeedsReading => Changed.Any(static part => !part.IsEditedInPlace);

    /// <summary>Whether the step fails if cars can't drive on the roads that it adds.</summary>
    public bool MustBeDrivable { get; set; }

    /// <summary>Runs when the paths between all pieces exist.</summary>
    public Action? AfterJoining { get; set; }
}
