namespace Streethaul.Engine;

/// <summary>Is told of every part of a frame when it ends, and can so measure its time and memory.</summary>
public interface IFrameWatch
{
    /// <summary>Reports that a part has ended. It covers all work since the last call.</summary>
    /// <param name="part">The type of a component or of a routine's steps, or the name of a stage of the frame.</param>
    void Done(object part);
}
