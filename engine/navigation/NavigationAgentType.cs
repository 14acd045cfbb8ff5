namespace Streethaul.Engine;

/// <summary>A size of agents. Each has a navigation mesh of its own; the larger the agents, the farther it stays away from walls.</summary>
/// <param name="Radius">Half the width, in metres.</param>
public sealed record NavigationAgentType(int Id, string Name, float Radius)
{
    public static readonly NavigationAgentType Humanoid = new(0, "Humanoid", 0.3f), Vehicle = new(1, "Vehicle", 1.8f);

    public static IReadOnlyList<NavigationAgentType> All { get; } = [Humanoid, Vehicle];
}
