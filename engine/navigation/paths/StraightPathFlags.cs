namespace Streethaul.Engine;

/// <summary>The kind of a path's corner.</summary>
[Flags]
public enum StraightPathFlags
{
    Start = 1,
    End = 2,
    OffMeshConnection = 4,
}
