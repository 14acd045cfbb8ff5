namespace Streethaul.Engine;

/// <summary>Measures the time and memory of each part of a frame.</summary>
public interface IFrameWatch
{
    /// <summary>Called when a part of the frame has ended. The part covers all work since the last call.</summary>
    /// <param name="part">The type of a component, of a system or of a routine's steps, or the name of a stage of the frame.</param>
    void Done(object part);
}
