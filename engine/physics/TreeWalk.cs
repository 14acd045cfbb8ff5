using System.Runtime.CompilerServices;

namespace Streethaul.Engine;

/// <summary>The nodes of a <see cref="CollisionMesh"/> still to be looked at, kept on the stack.</summary>
ref struct TreeWalk()
{
    /// <summary>Halving at every node, 64 are never reached.</summary>
    [InlineArray(64)]
    struct OpenNodes
    {
        int first;
    }

    OpenNodes open;
    int count = 1;

    public bool Next(out int node)
    {
        node = count > 0 ? open[count - 1] : 0;
        return count-- > 0;
    }

    public void AddChildren(int first)
    {
        open[count++] = first;
        open[count++] = first + 1;
    }
}
