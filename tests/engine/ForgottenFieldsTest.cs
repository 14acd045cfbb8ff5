/*
 * Checks that a scene reports the required component fields it left empty, in one message that
 * names each field and its object. Loading alone logs nothing; the message comes with the steps
 * and is not repeated in the second one.
 */
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests;

public class ForgottenFieldsTest
{
    [Fact]
    public void A_scene_that_leaves_required_fields_empty_is_reported_with_object_and_field()
    {
        using var host = new Host();
        host.Load("Yard", static scene =>
        {
            var gate = scene.Create("Gate");
            gate.Add<Barrier>(b => b.Boom = gate.Transform);
            scene.Create("Boom", gate).Add<Barrier>(b => b.Lamp = gate);
            // An inactive object and its child are still checked, and so is the guest that is told
            // to outlast the scene.
            gate.SetActive(false);
            var guest = scene.Create("Guest");
            guest.Add<Barrier>(b => b.Boom = gate.Transform);
            guest.Outlast();
        });
        Assert.Empty(host.LogLines.Errors);
        host.Step(0.02f);
        host.Step(0.02f);
        Assert.Equal(
            ["The scene 'Yard' forgot to fill Barrier.Lamp of 'Gate', Barrier.Boom of 'Boom', Barrier.Lamp of 'Guest'."],
            host.LogLines.Errors);
    }

    abstract class Prop<T> : SceneComponent where T : class
    {
        /// <summary>
        /// Declared in a generic base class, yet reported as Barrier.Lamp, under the component's
        /// own type.
        /// </summary>
        public T Lamp { get; set; } = null!;
    }

    /// <summary>Has a field that the scene must fill, one that may stay empty, and one that the component fills itself.</summary>
    sealed class Barrier : Prop<SceneObject>
    {
        public Transform Boom = null!;
        public Transform? Post { get; set; }
        public SceneObject Base { get; private set; } = null!;

        protected override void EachFrame() => Base = Object;
    }
}
