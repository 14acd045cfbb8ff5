using System.Numerics;

namespace Streethaul.Engine;

/// <summary>What the physics world keeps for one collider that is switched on.</summary>
interface IColliderEntry
{
    void Remove();

    /// <summary>Moves it without waking or loosening anything.</summary>
    void Shift(Vector3 by);
}
