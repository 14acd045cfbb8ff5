namespace Streethaul.Content;

/// <summary>The truck's lamps as objects that the light controller switches.</summary>
static class TruckLights
{
    /// <param name="sprung">The part of the truck that the lamps are fixed to.</param>
    public static PalloweLightController Add(SceneObject truck, SceneObject sprung)
    {
        SceneObject[] Lamp(Mesh mesh) => [Parts.Shown(sprung, mesh, TruckMaterials.Lamp)];
        SceneObject Beam(Mesh mesh)
        {
            var beam = Parts.Shown(truck, mesh, CityMaterials.LightPool);
            beam.Get<MeshRenderer>()!.CastsShadow = false;
            return beam;
        }
        return truck.Add<PalloweLightController>(l =>
        {
            (l.lowBeamHeadlights, l.highBeamHeadlights, l.rearLights) = (Lamp(TruckLamps.Headlamps), Lamp(TruckLamps.HighBeams), Lamp(TruckLamps.TailLamps));
            (l.lowBeamSpotlights, l.highBeamSpotlights) = ([Beam(HeadlightBeam.Low)], [Beam(HeadlightBeam.High)]);
            (l.brakeLights, l.reverseLights) = (Lamp(TruckLamps.BrakeLamps), Lamp(TruckLamps.ReverseLamps));
            (l.leftTurnLights, l.rightTurnLights) = (Lamp(TruckLamps.IndicatorsLeft), Lamp(TruckLamps.IndicatorsRight));
        });
    }
}
