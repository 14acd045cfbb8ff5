namespace Streethaul.Content;

/// <summary>Something that is wrong with the roads of a town, and where.</summary>
public sealed record TownMistake(Vector3 Place, string Text);
