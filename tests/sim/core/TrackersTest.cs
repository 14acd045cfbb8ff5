using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Xunit;

namespace Streethaul.Tests.Sim;

public class TrackersTest
{
    [Fact]
    public void A_siren_stays_on_the_roof_of_its_car_until_the_car_is_gone()
    {
        using var world = DefaultWorldHolder.Create();
        var entities = world.Entities;
        var car = entities.Create(ComponentType.Of<LocalTransform>(), ComponentType.Of<LocalToWorld>());
        entities.Write<LocalTransform>(car) = LocalTransform.At(new Vector3(10, 0, 0), Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI / 2), 3);
        var siren = entities.Create(ComponentType.Of<LocalTransform>());
        PoolEntityUtils.AddPoolComponents(entities, siren);
        entities.Add(siren, new EntityTrackerComponent { LinkedEntity = car, HasOffset = true, Offset = new Vector3(0, 2, 1) });

        world.Update(0.02f);
        var distance = Vector3.Distance(entities.Read<LocalTransform>(siren).Position, new Vector3(11, 2, 0));
        Assert.InRange(distance, 0, 0.001f);
        Assert.False(entities.IsEnabled<PooledEventTag>(siren));

        entities.Destroy(car);
        world.Update(0.02f);
        Assert.True(entities.IsEnabled<PooledEventTag>(siren));
    }
}
