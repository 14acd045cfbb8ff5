namespace Streethaul.Engine;

/// <summary>How a search for a way stands: one of the first three, with details.</summary>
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

    /// <summary>The way ends where it gets nearest to the target.</summary>
    PartialResult = 64,
}
