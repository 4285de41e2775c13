/*
 * Checks three ways of drawing copies of a figure: a trail of earlier poses, after-images made at
 * intervals, and a pooled ghost that dims. The first two use a real figure from the repository's
 * content, which Runner loads and sets moving, because the copies are baked from its animated
 * skin. Besides the look, the tests check that copies and their meshes and materials do not
 * outlive the figure.
 */
using Client.Presentation;
using Client.Resources;
using ContentBuilder;
using Engine.Animation;
using Engine.Content;
using Engine.Rendering;

namespace Client.Tests.Presentation;

public sealed class GhostTests : CombatTest
{
    private readonly ContentFolder _content = new(Repository.Content);

    [Fact]
    public void A_trail_shows_earlier_poses_one_sample_behind_fades_them_and_hides_in_an_excluded_state()
    {
        var runner = Runner();
        var animator = runner.GetComponent<Animator>()!;
        runner.Add(new GhostTrail
        {
            m_SkinMeshRenderer = runner.GetComponentInChildren<SkinnedRenderer>(),
            m_AlphaDecreasingPercentage = 10,
            m_StateConditions = [new() { m_Animator = animator, m_StateName = "Idle" }],
        });
        // The trail makes its ghosts as soon as it is added, as nodes of their own that are found
        // by name, not as children of the runner.
        MeshRenderer[] ghosts = [.. Enumerable.Range(0, 2).Select(i => Node.Find($"YuLong_GhostTrail_{i}")!.GetComponent<MeshRenderer>()!)];

        // However long the frame, it takes one sample.
        Stride(runner, 1);
        Assert.All(ghosts, ghost => Assert.Null(ghost.Mesh));
        Stride(runner, 2);
        Stride(runner, 3);
        // The runner stands at 3 and the ghosts at 1 and 2. The older one has lost 10 percent of
        // its alpha, the newer one nothing yet.
        Assert.Equal([(1, 0.9f), (2, 1)], ghosts.Select(ghost => (ghost.Transform.Position.Z, ghost.SharedMaterial!.Color.A)));
        Assert.NotEqual(ghosts[0].Mesh!.Positions, ghosts[1].Mesh!.Positions);

        animator.SetFloat("Speed", 0);
        animator.Play("Idle");
        Stride(runner, 4);
        // In Idle no new ghost is added, but the newest sample still shows until the runner is
        // hidden.
        Assert.Equal([false, true], ghosts.Select(ghost => ghost.Mesh is not null));
        runner.SetActive(false);
        Assert.Null(ghosts[1].Mesh);
        runner.Destroy();
        Host.Run(0.1f);
        Assert.All(ghosts, ghost => Assert.Null(ghost.Alive()));
    }

    [Fact]
    public void After_images_come_five_a_second_fade_and_are_released_with_their_time_or_their_figure()
    {
        var images = Runner().Add(new AfterImageEffects { _OpenAfterImage = true });
        // At five a second the first image comes at 0.2 seconds, so there is one at 0.25 and it
        // has just begun to fade.
        Host.Run(0.25f, 0.01f);
        var first = Assert.Single(images.AfterImages);
        Assert.True(first._Material.IsKeywordEnabled("_ALPHABLEND_ON"));
        Assert.InRange(first._Material.Color.A, 0.5f, 0.95f);

        // By 1.3 seconds six images have been made, the last at 1.2. The first has run out and its
        // mesh is released, which leaves five.
        Host.Run(1.05f, 0.01f);
        Assert.Equal((5, null), (images.AfterImages.Count, first._Mesh.Alive()));
        var last = images.AfterImages[^1];
        images.Node.Destroy();
        Host.Step();
        Assert.Null(last._Material.Alive());
    }

    [Fact]
    public void A_pooled_ghost_keeps_its_colour_then_dims_and_goes_back()
    {
        var ghost = ObjectPoolUtil.Spawn(Read("{ GhostEffect: { color: red }, MeshRenderer: }"), default, Quaternion.Identity, "Fx")!;
        // Full colour at 0.45 seconds, partly dimmed at 0.6 and back in the pool by 1.05.
        Assert.Equal(1, RedAfter(0.45f));
        Assert.InRange(RedAfter(0.15f), 0.1f, 0.9f);
        RedAfter(0.45f);
        Assert.False(ghost.ActiveSelf);

        float RedAfter(float seconds)
        {
            Host.Run(seconds, 0.05f);
            // The tint is set on the renderer through a property block, so it is read back from
            // there and not from the material.
            var block = new PropertyBlock();
            ghost.GetComponent<Renderer>()!.GetPropertyBlock(block);
            return block.GetColor("_RimColor").R;
        }
    }

    private Node Runner()
    {
        _content.LoadAll("bundles/Shader/Shader/Palette.shader");
        var runner = _content.Load<Template>("art/figures/YuLong.glb").Instantiate();
        var animator = runner.Add(new Animator { Controller = _content.Load<AnimatorController>("shared/heroes/YuLong.animator") });
        animator.SetFloat("Speed", 1);
        animator.Play("Move");
        return runner;
    }

    /// <summary>
    /// Moves the runner before the step, so that the sample taken in that step carries the new
    /// position.
    /// </summary>
    private void Stride(Node runner, float z)
    {
        runner.Transform.Position = new(0, 0, z);
        Host.Step(0.1f);
    }
}
