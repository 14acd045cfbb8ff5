namespace Streethaul.Content;

/// <summary>All looks that a person can have, with their bodies and animations. The index of a figure is its skin index.</summary>
public static class People
{
    static readonly Dictionary<PersonBuild, AnimationClip[]> clips = PersonBuild.All.ToDictionary(build => build, PersonClips.Of);

    public static IReadOnlyList<Figure> Figures { get; } =
        [.. PersonLooks.All.Select(look => new Figure(look.Name, PersonModel.Build(look), look.Build.Skeleton, clips[look.Build])
        {
            Tints = PersonLooks.ColorsOfTop(look)
        })];

    public static AnimationClip Clip(this Figure figure, string name) =>
        figure.Clips.FirstOrDefault(clip => clip.Name == name)
        ?? throw new KeyNotFoundException($"{figure.Name} has no clip called {name}. Add it to PersonClips.");
}
