using static Vela.Client.DAnimatorControl;

namespace Vela.Client;

public partial class CNpcObject // how it comes, and how it goes
{
    const string Dissolves = "effect2", ComesTogether = "effect3";
    const int WasThereBefore = 1, FramesAsBody = 50, FramesBetweenLooks = 10;
    const float FallPace = .3f, FallSeconds = 2;

    /// <summary>What happens to it from now on happens before the player's eyes.</summary>
    bool _isKnown;

    protected override void BornAction()
    {
        base.BornAction();
        if (mFBX.Alive() is not { } model)
            return;
        KeepAnEyeOnFoe();
        if (miBornState != WasThereBefore)
            Appear(model);
        if (bHeroComposeNpc(this))
            WalkIn(model);
        if (bGuildDrinkNpc(this))
            Animators.PlayAgent(model, CustomState.ActionLoop, AnimDefine.AC_ACTIONLOOP_DANCE);
        if (bTowerNpc(this) || bWorshipNpc(this))
            Animators.PlayAgent(model, CustomState.Idle, AnimDefine.AC_IDLE_NOR);
    }

    protected override void OnFightState()
    {
        base.OnFightState();
        KeepAnEyeOnFoe();
    }

    /// <summary>Wherever its body is turned, as for a blow to one side, it looks at whom it fights.</summary>
    void KeepAnEyeOnFoe()
    {
        if (mFBX.Alive()?.Get<LookAtController>() is { } eyes)
            eyes.lookAt = IsInFight && ObjectManager.mRole is { IsInFight: true } role && CampManager.IsFoe(role, this) ? role.mVisualTrans : null;
    }

    void Appear(SceneObject model)
    {
        model.Get<DeadAction>()?.Rever();
        EffectNode.RemoveEffect(model, Dissolves);
        FBXRenderPause(false);
        EffectNode.ShowEffect(model, ComesTogether);
    }

    /// <summary>One that has dissolved comes together again.</summary>
    protected override void ReviveAction()
    {
        base.ReviveAction();
        if (mFBX.Alive() is not { } model)
            return;
        if (!model.activeSelf)
            Appear(model);
        model.Get<MonsterWarningArea>()?.SetWarningArea(true);
    }

    protected override void DeadAction()
    {
        base.DeadAction();
        if (mFBX.Alive() is not { } model)
            return;
        model.Get<DeadAction>()?.Break();
        model.Get<MonsterWarningArea>()?.SetWarningArea(false);
        DissolveAfter(FramesAsBody, model);
    }

    void DissolveAfter(int frames, SceneObject model) => AsyncTrigger.CreateFrameTrigger(frames, _ =>
    {
        // Models are used again, and the dead may rise.
        if (mFBX != model || !IsDead || !model.activeSelf)
            return;
        if (Clock.Scale < 1) // it is still falling
        {
            DissolveAfter(FramesBetweenLooks, model);
            return;
        }
        EffectNode.RemoveEffect(model, ComesTogether);
        EffectNode.ShowEffect(model, Dissolves, () => FBXRenderPause(mFBX == model && IsDead));
    });

    /// <summary>Gets where somebody stood who has watched until now.</summary>
    partial void StepOutOfRing(NpcTpl info, ref Vector3 place);

    /// <summary>Heroes come from among those who watch, or from the middle of the scene, to their place.</summary>
    void WalkIn(SceneObject model)
    {
        const float usualSeconds = 5;
        if (mVisualTrans.Alive() is not { } root)
            return;
        var plates = mPlayerHeadPanel.Alive();
        plates?.ShowInfo(mstrIdent);
        plates?.ResetFollowType(mstrIdent, model, PlateHeight);
        var (place, body) = (root.position, model.transform);
        var start = new Vector3(0, GameSceneManager.scene?.SampleHeight(place, interpolation: true) ?? place.Y, 0);
        StepOutOfRing(mNpcInfo!, ref start);
        var usual = body.localRotation;
        body.position = start;
        body.LookAt(place);
        Animators.PlayAgent(model, CustomState.Move, AnimDefine.AC_RUN_NOR);
        var seconds = GameConfigManager.GetFloatVal("HeroMoveTime") is > 0 and var told ? told : usualSeconds;
        body.LocalMoveTo(Vector3.Zero, seconds).OnEnd(() =>
        {
            if (mFBX != model)
                return;
            body.localRotation = usual;
            Animators.PlayAgent(model, CustomState.Idle, AnimDefine.AC_IDLE_NOR);
            mPlayerHeadPanel.Alive()?.ResetFollowType(mstrIdent, this);
        });
    }

    protected override void OnPropDeadChange(string name)
    {
        base.OnPropDeadChange(name);
        if (!IsDead)
            return;
        if (_isKnown && ReadInt("NpcDeadTime") > 0)
            WorldTime.Slow(mstrIdent, FallPace, FallSeconds);
        ForgetAward();
    }
}
