namespace Streethaul.Splines;

public static class SplineUtility
{
    public static ControlHandle GetOppositeTangentType(ControlHandle handle) =>
        handle == ControlHandle.TANGENT_A ? ControlHandle.TANGENT_B : ControlHandle.TANGENT_A;
}
