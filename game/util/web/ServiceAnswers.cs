namespace Streethaul.Util;

/// <summary>How the map and directions services have answered since a search for jobs began. It tells why there are none.</summary>
public sealed class ServiceAnswers
{
    public const string Map = "map", Directions = "directions";

    readonly HashSet<string> useful = [], useless = [];

    /// <summary>A question got no answer at all.</summary>
    public bool IsOneMissing { get; private set; }

    /// <summary>One of the services has answered, but never with anything that can be used.</summary>
    public bool AreUseless => useless.Except(useful).Any();

    public static ServiceAnswers Current => Host.Current?.ServiceOrNew<ServiceAnswers>() ?? new();

    public void Note(string service, bool hasAnswered, bool isUseful)
    {
        if (!hasAnswered)
            IsOneMissing = true;
        else
            (isUseful ? useful : useless).Add(service);
    }

    public void Forget()
    {
        IsOneMissing = false;
        useful.Clear();
        useless.Clear();
    }
}
