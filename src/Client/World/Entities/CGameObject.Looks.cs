namespace Vela.Client;

public partial class CGameObject // what changes its look as a whole
{
    /// <summary>By the property "Invisible": as usual, half to be seen, not at all.</summary>
    static readonly float[] AlphaOf = [1, .5f, 0];

    int _invisible, lastAAID;
    SceneObject? aaEffectGo;
    Ticket? _aaTicket;
    bool bFirstActyAppncName = true;

    protected virtual void OnPropInvisible(string name)
    {
        var before = _invisible;
        if (ReadInt("Invisible") is >= 0 and < 3 and var invisible)
            _invisible = invisible;
        if (_invisible != before)
            SetAlpha(AlphaOf[_invisible] * _clear);
    }

    /// <summary>It may have been so before its model came.</summary>
    void ShowInvisible()
    {
        if (_invisible != 0 || _clear < 1)
            SetAlpha(AlphaOf[_invisible] * _clear);
    }

    /// <summary>How much of it is there while it stands before whom the eye follows.</summary>
    float _clear = 1;

    /// <summary>It stands between the eye and the role.</summary>
    internal bool IsInTheWay => _clear < 1;

    /// <summary>It goes while it is in the way, and comes back afterwards.</summary>
    /// <param name="left">How much of it may stay; 1 when it isn't in the way.</param>
    internal void MakeRoom(float left, float delta)
    {
        const float seconds = .25f;
        var clear = _clear > left ? Math.Max(_clear - delta / seconds, left) : Math.Min(_clear + delta / seconds, left);
        if (clear == _clear)
            return;
        _clear = clear;
        SetAlpha(AlphaOf[_invisible] * _clear);
    }

    void SetAlpha(float alpha)
    {
        foreach (var model in (ReadOnlySpan<SceneObject?>)[mFBX, mMount, mFalun, mDynamicUnit?.Shadow, mDynamicUnit?.Ground])
            SetAlpha(model, alpha);
    }

    static readonly List<Renderer> Parts = [];

    static void SetAlpha(SceneObject? shown, float alpha)
    {
        if (shown.Alive() is not { } model)
            return;
        model.Get<CharacterCombineCustom>()?.ChangeToFadeMat(alpha < 1);
        model.GetAll(Parts, children: true, inactive: true);
        foreach (var part in Parts)
            if (part is not ParticleSystem)
                part.sceneObject.GetOrAdd<MaterialLayers>().Lay(AlphaOf, "_Alpha", alpha);
        Parts.Clear(); // else it holds figures that have gone
    }

    /// <summary>An activity lends it a light: the number of an effect.</summary>
    void OnPropActyApprncNameChange(string name)
    {
        const string gone = "508", given = "509";
        Read("ActyApprncName", ref actyApprncName);
        if (this is CRoleObject && !bFirstActyAppncName)
            SystemText.ShowNoneSystemText(actyApprncName.Length == 0 ? gone : given, 2);
        bFirstActyAppncName = false;
        CheckAAEffect();
    }

    public int ActyApprncName => TemplateUtilTools.IntParse(actyApprncName);

    /// <summary>The light shows on every model that it wears.</summary>
    void CheckAAEffect()
    {
        if (mFBX.Alive() is not { } model || ActyApprncName == lastAAID)
            return;
        DestroyAAEffect();
        lastAAID = ActyApprncName;
        if (lastAAID == 0)
            return;
        var (effect, ticket) = (lastAAID, Ticket.Renew(ref _aaTicket));
        Effects.CreateEffect(effect, model, Vector3.Zero, hasWeight: true, light =>
        {
            if (ticket.Take())
            {
                aaEffectGo = light;
                light.SetLayerDeep(GameLayer.Layer_Player);
            }
            else
                Effects.DestroyEffect(effect, light);
        });
    }

    void DestroyAAEffect()
    {
        _aaTicket?.Close();
        if (aaEffectGo != null)
            Effects.DestroyEffect(lastAAID, aaEffectGo);
        (aaEffectGo, lastAAID) = (null, 0);
    }
}
