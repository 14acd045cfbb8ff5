using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Sim.Samples;

/// <summary>The left stick steers, accelerates and brakes like a steering wheel and pedals.</summary>
public sealed class MobileCarMotionInput(InputManager inputManager) : ICarMotionInput
{
    public Vector2 GetMovementInput(Vector3 forward) => inputManager.GetMove(0).To2DSpace();
    public Vector3 FireInput => inputManager.GetMove(1);
    public bool Brake => inputManager.Brake;
}
