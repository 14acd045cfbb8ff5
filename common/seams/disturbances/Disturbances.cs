namespace Streethaul.Common;

/// <summary>Everything that ./bench seams can do to a town.</summary>
static class Disturbances
{
    public const string All = "all", None = "none";

    static readonly Disturbance[] known =
        [.. PeopleDisturbances.All, .. CarDisturbances.All, .. TownDisturbances.All, .. PlayerDisturbances.All];

    /// <param name="names">Some names with commas between them. <see cref="All"/> or null selects all.</param>
    public static Disturbance[] Named(string? names) =>
        names is null or All ? known : [.. names.Split(',').Select(Find)];

    static Disturbance Find(string name) =>
        Array.Find(known, one => one.Name == name)
        ?? throw new ArgumentException($"There is no action '{name}'. There are: {string.Join(", ", known.Select(one => one.Name))}.");
}
