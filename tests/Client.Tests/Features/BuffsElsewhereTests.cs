/*
 * Checks that effects and the buff display follow the role's buffs. Each test starts with one buff
 * and its effect in place, changes the server's side through Tell, and then counts the effects in
 * the scene or asks the main panel.
 */
using static Vela.Client.DataViewRecordNameDefine;

namespace Vela.Client.Tests.Features;

/// <summary>What shows on the role belongs to its buffs: to those that it has now, and to nobody else's.</summary>
public class BuffsElsewhereTests : OwnServerTests
{
    const int Refreshed = 80001, Burning = 80002;

    Container _buffs = null!;

    [SetUp]
    public void Refresh()
    {
        _buffs = View(VIEWPORT_BUFFER, 2);
        Tell(() => ServerRole.AddBuff("refreshed"));
        Assert.That(Shown(Refreshed), Is.EqualTo(1));
    }

    /// <summary>
    /// Counts in the whole scene, whoever the effect belongs to, so an effect made by hand is found
    /// as well.
    /// </summary>
    static int Shown(int effect)
    {
        var all = new List<DEffectAgent>();
        SceneObject.FindAll(all);
        return all.Count(agent => agent.EffectID == effect);
    }

    [Test]
    public void ABuffMayTakeThePlaceOfAnother()
    {
        // The same object gets another Config, with nothing added or removed, so this change alone
        // must swap the effects.
        Tell(() => _buffs.Items.Single().Set("Config", "burning"));
        Assert.That((Shown(Refreshed), Shown(Burning)), Is.EqualTo((0, 1)));
    }

    [Test]
    public void WhatOutlastsADeathShowsAgainAfterwards()
    {
        Tell(() => ServerRole.Object.Set("Dead", 1));
        var fallen = Shown(Refreshed);
        Tell(() => ServerRole.Object.Set("Dead", 0));
        Assert.That((fallen, Shown(Refreshed)), Is.EqualTo((0, 1)));
    }

    /// <summary>Its own effect has run out by itself, and the object shines for somebody else.</summary>
    [Test]
    public void ABuffThatEndsTakesNoEffectFromOthers()
    {
        var row = EffectResourceData.GetTpl(Burning)!;
        Alter(row.PlayType, (byte)0, to => row.PlayType = to);
        // Half a second, so the buff's own effect is gone while the buff still lasts. The 100 set
        // below keeps the second effect alive until it is counted.
        Alter(row.LifeTime, .5f, to => row.LifeTime = to);
        Tell(() => ServerRole.AddBuff("burning"));
        _game.RunUntil(static () => Shown(Burning) == 0);
        row.LifeTime = 100;
        Instance.Get<DEffectControl>()!.CreateEffect(Burning, Role.Position, hasWeight: false, null);
        _game.RunUntil(static () => Shown(Burning) == 1);
        Tell(() => ServerRole.EndBuff("burning"));
        Assert.That(Shown(Burning), Is.EqualTo(1));
    }

    [Test]
    public void ABuffThatComesAnewInAnotherPlaceGoesOn()
    {
        TellTime();
        Tell(() =>
        {
            var before = _buffs.Items.Single();
            // The copy is added before the first one is removed. A display that dropped the buff
            // by its kind on removal would lose the one that stays.
            _buffs.Add(2, Container.CopyOf(before));
            _buffs.Remove(before);
        });
        Assert.That(PlayerMainPanel.ShowsBuffs);
    }
}
