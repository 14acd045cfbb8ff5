/*
 * Turns animation names into hashes; MorvathHashProvider overrides nothing, so both classes return
 * NameHash.Of(name).
 */
namespace Streethaul.Sim.CrowdAnim;

public interface IAnimationHashProvider
{
    int GetHash(string name);
}

public class DefaultHashProvider : IAnimationHashProvider
{
    public int GetHash(string name) => NameHash.Of(name);
}

public sealed class MorvathHashProvider : DefaultHashProvider;
