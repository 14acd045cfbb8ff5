namespace Streethaul.Util;

/// <summary>Records how the map and directions services answer during a search for jobs, to explain why none were found.</summary>
public sealed class ServiceAnswers
{
    public const string Map = "map", Directions = "directions";
    const string Streets = "streets";

    /// <summary>Useless answers in a row that a service may send after a useful one. After one more, it counts as useless.</summary>
    const int Patience = 10;

    /// <summary>
    /// How many more useless answers each service may send. Below 0, it counts as useless. A service begins with 0, so that one useless
    /// first answer is enough; streets begin with 1 (see <see cref="NoteStreets"/>).
    /// </summary>
    readonly Dictionary<string, int> patienceLeft = [];

    /// <summary>True if a request got no answer at all.</summary>
    public bool IsOneMissing { get; private set; }

    /// <summary>True if a service answers, but sends nothing that can be used: it never has, or it hasn't for some time.</summary>
    public bool AreUseless => patienceLeft.Values.Any(static left => left < 0);

    public static ServiceAnswers Current => Host.Current?.ServiceOrNew<ServiceAnswers>() ?? new();

    public void Note(string service, bool hasAnswered, bool isUseful)
    {
        if (hasAnswered)
            Count(service, isUseful);
        else
            IsOneMissing = true;
    }

    /// <summary>
    /// Notes whether a tile has streets for a job. It is normal that the first tile has none. But if the map names its layers differently,
    /// no tile has any.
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
        IsOneMissing = false;
        patienceLeft.Clear();
    }
}
