namespace Streethaul.Util;

/// <summary>Records how the map and directions services answer during a search for jobs, to explain why none were found.</summary>
public sealed class ServiceAnswers
{
    public const string Map = "map", Directions = "directions";
    const string Streets = "streets";

    /// <summary>Useless answers in a row after which a service counts as useless, although an earlier answer could be used.</summary>
    const int Patience = 10;

    /// <summary>Number of further useless answers that each service may send. One that was never of use has less than none.</summary>
    readonly Dictionary<string, int> patienceLeft = [];
    bool hasFailed;

    /// <summary>True if a request got no answer at all.</summary>
    public bool IsOneMissing { get; private set; }

    /// <summary>True if any request has failed, so that it may be worth asking again later.</summary>
    public bool HasFailed => hasFailed || AreUseless;

    /// <summary>True if a service has answered, but never with usable data, or not any more.</summary>
    public bool AreUseless => patienceLeft.Values.Any(static left => left < 0);

    public static ServiceAnswers Current => Host.Current?.ServiceOrNew<ServiceAnswers>() ?? new();

    public void Note(string service, bool hasAnswered, bool isUseful)
    {
        hasFailed |= !hasAnswered || !isUseful;
        if (hasAnswered)
            Count(service, isUseful);
        else
            IsOneMissing = true;
    }

    /// <summary>
    /// Notes whether a tile has streets for a job. It is normal that the first one has none. But a map whose layers
    /// have other names has none anywhere.
    /// </summary>
    public void NoteStreets(bool areThere)
    {
        patienceLeft.TryAdd(Streets, 1);
        Count(Streets, areThere);
    }

    void Count(string service, bool isUseful) =>
        patienceLeft[service] = isUseful ? Patience : patienceLeft.GetValueOrDefault(service) - 1;

    public void Forget()
    {
        IsOneMissing = hasFailed = false;
        patienceLeft.Clear();
    }
}
