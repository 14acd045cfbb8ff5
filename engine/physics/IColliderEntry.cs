using System.Numerics;

namespace Streethaul.Engine;

/// <summary>The data that the physics world keeps for one enabled collider.</summary>
interface IColliderEntry
{
    void Remove();

    /// <summary>Moves the collider without waking bodies and without ending contacts.</summary>
    void Shift(Vector3 by);
}
