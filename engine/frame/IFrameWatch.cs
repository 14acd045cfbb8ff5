namespace Streethaul.Engine;

/// <summary>Hears of every piece of a frame as it ends, and so can tell where the time and the memory of a frame go.</summary>
public interface IFrameWatch
{
    /// <summary>Everything since the last call was done by this one.</summary>
    /// <param name="who">The type of a component or of a routine's steps, or the name of a stage of the frame.</param>
    void Done(object who);
}
