namespace Streethaul.Engine;

/// <summary>Whoever needs more room has a mesh of his own, which ends farther from every wall.</summary>
/// <param name="Radius">Half the width, in metres.</param>
public sealed record NavigationAgentType(int Id, string Name, float Radius)
{
    public static readonly NavigationAgentType Humanoid = new(0, "Humanoid", 0.3f), Vehicle = new(1, "Vehicle", 1.8f);

    public static IReadOnlyList<NavigationAgentType> All { get; } = [Humanoid, Vehicle];
}
