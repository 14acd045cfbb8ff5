namespace Streethaul.Engine;

/// <summary>What a corner of a way is.</summary>
[Flags]
public enum StraightPathFlags
{
    Start = 1,
    End = 2,
    OffMeshConnection = 4,
}
