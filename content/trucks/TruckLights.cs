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
            (l.lowBeamHeadlights, l.highBeamHeadlights) = (Lamp(TruckLamps.Headlamps, TruckLamps.HeadHalo), Lamp(TruckLamps.HighBeams));
            l.rearLights = Lamp(TruckLamps.TailLamps, TruckLamps.TailHalo);
            (l.lowBeamSpotlights, l.highBeamSpotlights) = ([Parts.Beam(truck, HeadlightBeam.Low)], [Parts.Beam(truck, HeadlightBeam.High)]);
            (l.brakeLights, l.reverseLights) = (Lamp(TruckLamps.BrakeLamps, TruckLamps.BrakeHalo), Lamp(TruckLamps.ReverseLamps));
            (l.leftTurnLights, l.rightTurnLights) = (Lamp(TruckLamps.IndicatorsLeft), Lamp(TruckLamps.IndicatorsRight));
        });
    }
}
