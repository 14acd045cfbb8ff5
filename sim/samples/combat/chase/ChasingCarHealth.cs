namespace Streethaul.Sim.Samples;

public sealed class ChasingCarHealth : CarHealthBase;
