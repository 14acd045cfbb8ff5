namespace Streethaul.Engine;

/// <summary>Tells the player about one of his files.</summary>
/// <param name="content">What the file holds, as the beginning of a sentence, such as "Your roads".</param>
sealed class FileNotices(Host host, string fileName, string content)
{
    /// <summary>What the file holds, within a sentence.</summary>
    public string Named => content.ToLowerInvariant();

    /// <summary>
    /// Begins the names of those of the player's choices that stand for a copy of which he may not have read yet. Each copy has its own, so
    /// that two running games don't overwrite each other's.
    /// </summary>
    string UnreadCopy => $"Unread copy of {fileName}: ";

    public void Say(string sentence) => Notices.Of(host).Say(sentence);

    /// <summary>
    /// Says where a copy is. While the game lies behind other windows, nobody may read a message, so the next start repeats it. While the
    /// game ends, nobody can, so only the next start says it.
    /// </summary>
    public void SayKept(string copy)
    {
        var name = Path.GetFileName(copy);
        if (!host.HasQuit)
            Say(SentenceAbout(name));
        if (host.HasQuit || host.IsInBackground)
            SayAtNextStart(name);
    }

    /// <summary>Has to be called when the game ends. If the player couldn't read yet where a copy is, the next start says it.</summary>
    public void KeepUnread()
    {
        foreach (var sentence in Notices.Of(host).Unread)
            if (CopyIn(sentence) is { } copy)
                SayAtNextStart(copy);
    }

    /// <summary>A sentence about a copy ends with its name, which begins with that of the file. Returns null for any other one.</summary>
    string? CopyIn(string sentence)
    {
        var end = sentence.Split(' ')[^1].TrimEnd('.');
        return end.StartsWith($"{Path.GetFileName(fileName)}.", StringComparison.Ordinal) ? end : null;
    }

    void SayAtNextStart(string copy) => Preferences.Of(host)[UnreadCopy + copy] = copy;

    /// <summary>The copy may also hold the last changes of this game, if the file couldn't be replaced when it ended.</summary>
    string SentenceAbout(string copy) => $"A different save of {Named} is kept as {copy}.";

    /// <summary>Says what the player should know once the file was read, and where the copies are that this doesn't name.</summary>
    public void SayAfterReading(string? notice)
    {
        var sentences = notice?.Split('\n') ?? [];
        var choices = Preferences.Of(host);
        foreach (var choice in choices.NamesFrom(UnreadCopy))
        {
            var copy = choice[UnreadCopy.Length..];
            if (!sentences.Select(CopyIn).Contains(copy))
                Say(SentenceAbout(copy));
            choices[choice] = null;
        }
        Array.ForEach(sentences, Say);
    }
}
