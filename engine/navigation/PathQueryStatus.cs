namespace Streethaul.Engine;

/// <summary>The state of a search for a path: one of the first three values, combined with details.</summary>
[Flags]
public enum PathQueryStatus : uint
{
    Failure = 0x80000000,
    Success = 0x40000000,
    InProgress = 0x20000000,

    StatusDetailMask = 0x00FFFFFF,
    WrongMagic = 1,
    WrongVersion = 2,
    OutOfMemory = 4,
    InvalidParam = 8,
    BufferTooSmall = 16,
    OutOfNodes = 32,

    /// <summary>The target can't be reached, so the path ends at the point nearest to it.</summary>
    PartialResult = 64,
}
