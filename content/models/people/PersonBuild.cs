namespace Streethaul.Content;

/// <summary>
/// The proportions of a body. At rest it faces +z and stands upright with hanging arms. People of one build share
/// a skeleton and its clips. The defaults are those of a slim man of 1.8 m.
/// </summary>
public sealed class PersonBuild
{
    public static readonly PersonBuild Tall = new() { Name = "Tall" };

    public static readonly PersonBuild Slight = new()
    {
        Name = "Slight", Legs = 0.94f, Trunk = 0.92f, HalfShoulders = 0.162f, HalfHips = 0.092f, Girth = 0.88f, Belly = 0.9f,
    };

    public static readonly PersonBuild Stout = new()
    {
        Name = "Stout", Legs = 0.9f, Trunk = 0.95f, HalfShoulders = 0.192f, HalfHips = 0.102f, Girth = 1.12f, Belly = 1.3f, Stoop = 6,
    };

    public static readonly IReadOnlyList<PersonBuild> All = [Tall, Slight, Stout];

    Skeleton? skeleton;

    public required string Name { get; init; }

    /// <summary>Length of the legs relative to the slim man's.</summary>
    public float Legs { get; init; } = 1;

    /// <summary>Length of the trunk relative to the slim man's.</summary>
    public float Trunk { get; init; } = 1;

    /// <summary>Metres from the middle of the body to the joint of a shoulder.</summary>
    public float HalfShoulders { get; init; } = 0.195f;

    /// <summary>Metres from the middle of the body to the joint of a hip.</summary>
    public float HalfHips { get; init; } = 0.09f;

    /// <summary>Thickness of the limbs relative to the slim man's.</summary>
    public float Girth { get; init; } = 1;

    /// <summary>Thickness of the belly relative to the slim man's.</summary>
    public float Belly { get; init; } = 1;

    /// <summary>Degrees by which the chest leans forward while standing.</summary>
    public float Stoop { get; init; }

    public float AnkleHeight => 0.08f * Legs;
    public float ShinLength => 0.42f * Legs;
    public float ThighLength => 0.42f * Legs;
    public float HipHeight => AnkleHeight + ShinLength + ThighLength;
    public float UpperArmLength => 0.28f * Trunk;
    public float ForearmLength => 0.25f * Trunk;

    public Skeleton Skeleton => skeleton ??= PersonSkeleton.Of(this);

    /// <summary>Converts a height on the slim man's body to the same point's height on this body, in metres.</summary>
    public float HeightOf(float height) => height < 0.92f ? height * Legs : HipHeight + (height - 0.92f) * Trunk;
}
