namespace Streethaul.Content;

/// <summary>Everybody who can be met, ready to be drawn and moved; a person's number is its skin index.</summary>
public static class People
{
    static readonly Dictionary<PersonBuild, AnimationClip[]> clips = PersonBuild.All.ToDictionary(build => build, PersonClips.Of);

    public static IReadOnlyList<Figure> Figures { get; } =
        [.. PersonLooks.All.Select(look => new Figure(look.Name, PersonModel.Build(look), look.Build.Skeleton, clips[look.Build]))];

    public static AnimationClip Clip(this Figure figure, string name) =>
        figure.Clips.FirstOrDefault(clip => clip.Name == name)
        ?? throw new KeyNotFoundException($"{figure.Name} has no clip called {name}: PersonClips has to make it");
}
