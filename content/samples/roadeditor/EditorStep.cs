using System.Text.Json.Nodes;

namespace Streethaul.Content.Samples;

/// <summary>
/// What the user has changed since the last step was saved. If the step fails, this is dropped as a whole, so that nothing of it affects
/// the next one.
/// </summary>
sealed class EditorStep
{
    /// <summary>
    /// The network as it was before nodes or paths were created again, while their old names were still valid. Null if none were created
    /// again.
    /// </summary>
    public JsonObject? NetworkBefore { get; set; }

    /// <summary>
    /// The user's changes to walkways, as they were before pieces created their walkways again. Null if no piece has done so.
    /// </summary>
    public JsonObject? WalkwaysBefore { get; set; }

    /// <summary>Where the routes led before nodes or paths were created again. Null if none were.</summary>
    public RouteCourses? RoutesBefore { get; set; }

    public bool IsChanged { get; set; }
    public bool AreRoadsChanged { get; set; }

    /// <summary>Whether the roads have to be created again, for example because a walkway is gone that had changed them.</summary>
    public bool NeedsRecreation { get; set; }

    /// <summary>Whether the step fails if cars can't drive on the roads that it adds.</summary>
    public bool MustBeDrivable { get; set; }

    /// <summary>Runs when the paths between all pieces exist.</summary>
    public Action? AfterJoining { get; set; }
}
