using System.Runtime.CompilerServices;

namespace Streethaul.Engine;

/// <summary>
/// The nodes of a <see cref="CollisionMesh"/> that are still to be visited. It lies on the stack, so it allocates nothing.
/// </summary>
ref struct TreeWalk()
{
    /// <summary>Room for 64 nodes. That is always enough, since each node halves the number of triangles.</summary>
    [InlineArray(64)]
    struct OpenNodes
    {
        int first;
    }

    OpenNodes open;
    int count = 1;

    public bool Next(out int node)
    {
        var isLeft = count > 0;
        node = isLeft ? open[--count] : 0;
        return isLeft;
    }

    public void AddChildren(int first)
    {
        open[count++] = first;
        open[count++] = first + 1;
    }
}
