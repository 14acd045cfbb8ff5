namespace Streethaul.Content;

/// <summary>The truck's lamps as objects that the light controller switches.</summary>
static class TruckLights
{
    /// <param name="sprung">The part of the truck that the lamps are fixed to.</param>
    public static PalloweLightController Add(SceneObject truck, SceneObject sprung)
    {
        SceneObject[] Lamp(Mesh mesh, Mesh? halo = null) => [Parts.Lamps(sprung, mesh, halo)];
        return truck.Add<PalloweLightController>(l =>
        {
            l.lowBeamHeadlights = Lamp(TruckLamps.Headlamps, TruckLamps.HeadHalo);
            l.highBeamHeadlights = Lamp(TruckLamps.HighBeams);
            l.rearLights = Lamp(TruckLamps.TailLamps, TruckLamps.TailHalo);
            l.lowBeamSpotlights = [Parts.Beam(truck, HeadlightBeam.Low)];
            l.highBeamSpotlights = [Parts.Beam(truck, HeadlightBeam.High)];
            l.brakeLights = Lamp(TruckLamps.BrakeLamps, TruckLamps.BrakeHalo);
            l.reverseLights = Lamp(TruckLamps.ReverseLamps);
            l.leftTurnLights = Lamp(TruckLamps.IndicatorsLeft);
            l.rightTurnLights = Lamp(TruckLamps.IndicatorsRight);
        });
    }
}
