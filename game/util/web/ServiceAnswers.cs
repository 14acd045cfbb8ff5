namespace Streethaul.Util;

/// <summary>Records how the map and directions services answer during a search for jobs, to explain why none were found.</summary>
public sealed class ServiceAnswers
{
    public const string Map = "map", Directions = "directions";

    readonly HashSet<string> useful = [], useless = [];

    /// <summary>True if a request got no answer at all.</summary>
    public bool IsOneMissing { get; private set; }

    /// <summary>True if any request has failed, so that it may be worth asking again later.</summary>
    public bool HasFailed => IsOneMissing || useless.Count > 0;

    /// <summary>True if a service has answered, but never with usable data.</summary>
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
