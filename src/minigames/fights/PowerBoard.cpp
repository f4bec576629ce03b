#include "minigames/fights/PowerBoard.h"

#include "engine/nodes/Label.h"
#include "engine/tree/Input.h"
#include "engine/tree/Screen.h"
#include "minigames/fights/PowerEffects.h"
#include "minigames/fights/PowerRules.h"

#include <algorithm>

namespace {

constexpr float kOnCreatureShare = 0.5f; // with the finger on a body, only this share of the distance counts
constexpr char kDragTimer[] = "drag";
constexpr int kDragLayer = 500;

bool isInWindow(const Label& number) {
    const float x = number.parent()->toWindow(number.position()).x;
    return x > 0 && x < Screen::size().width;
}

} // namespace

void PowerBoard::placePlayer(Node& ground, const std::shared_ptr<PowerCreature>& creature, Vec2 place,
                             int z) {
    field = &ground;
    player = ground.add(creature, z);
    player->setPosition(place);
    player->showOwnNumber();
}

void PowerBoard::listen(const Moves& allowed, std::function<void(Choice)> callback) {
    moves = allowed;
    chosen = std::move(callback);
}

// -- fights

bool PowerBoard::decide(const PowerCreature& enemy) {
    if (!PowerRules::beats(player->power, enemy.power))
        return false;
    player->power += enemy.power;
    return true;
}

void PowerBoard::defeat(int index) {
    enemies[index].isStanding = false;
    PowerEffects::puff(*field, enemy(index));
    enemy(index).removeBody();
}

bool PowerBoard::isCleared() const {
    return std::ranges::none_of(enemies, &Enemy::isStanding);
}

const PowerCreature& PowerBoard::weakest() const {
    return *std::ranges::min(enemies, {}, [](const Enemy& enemy) { return enemy.creature->power; }).creature;
}

// -- moves

// A number lies above everything, so it comes first. Heads reach into the areas of enemies that stand behind,
// so among bodies and areas the nearest enemy is chosen.
std::optional<PowerBoard::Choice> PowerBoard::choiceAt(Vec2 point, float reach) const {
    std::optional<Choice> nearest, withinReach;
    float least = 0;
    for (int i = 0; i < std::ssize(enemies); ++i) {
        const auto& [creature, area, glow, isStanding] = enemies[i];
        // An enemy can't be chosen before his number shows: at the window's edge, his snout may show earlier.
        if (!isStanding || !isInWindow(creature->number()))
            continue;
        if (creature->isNumberAt(point))
            return Choice{i, true};
        const bool isOnCreature = creature->isBodyAt(point);
        if (isOnCreature || area->covers(point)) {
            const float distance = creature->distanceTo(point) * (isOnCreature ? kOnCreatureShare : 1);
            if (!nearest || distance < least) {
                nearest = {i, isOnCreature};
                least = distance;
            }
        }
        const Vec2 feet = area->parent()->fromWindow(point);
        if (!withinReach && reach > 0 &&
            area->boundingBox().intersects({feet.x - reach, feet.y - reach, reach, reach}))
            withinReach = {i, false};
    }
    return nearest ? nearest : withinReach;
}

void PowerBoard::choose(Choice choice) {
    isTouchEnabled = false;
    chosen(choice);
}

bool PowerBoard::touchBegan(const Touch& touch) {
    if (!isTouchEnabled || drag)
        return true;
    if (player->isBodyAt(touch.location) || player->isNumberAt(touch.location)) {
        drag = Drag{
            .finger = touch.finger, .ground = player->parent(), .home = player->position(), .z = player->z()};
    } else if (const auto choice = choiceAt(touch.location, 0); choice && moves.takesTaps) {
        choose(*choice);
    }
    return true;
}

void PowerBoard::touchMoved(const Touch& touch) {
    if (!drag || drag->finger != touch.finger)
        return;
    drag->location = touch.location;
    // A tap doesn't lift the creature: its head may reach into an enemy's area, where the tap would count as
    // a drop.
    if (!drag->isLifted && touch.isDrag) {
        drag->isLifted = true;
        field->addChild(player.lock(), kDragLayer);
        // Islands bob and the dungeon scrolls under a finger that holds still.
        player->eachFrame(kDragTimer, [this] { followFinger(); });
    }
    if (drag->isLifted)
        followFinger();
}

void PowerBoard::touchEnded(const Touch& touch) {
    touchMoved(touch);
    if (!drag || drag->finger != touch.finger)
        return;
    const auto choice = drag->isLifted ? choiceAt(touch.location, moves.dropReach) : std::nullopt;
    endDrag();
    if (choice)
        choose(*choice);
}

void PowerBoard::touchCancelled(const Touch& touch) {
    if (drag && drag->finger == touch.finger)
        endDrag();
}

void PowerBoard::followFinger() {
    player->setPosition(field->fromWindow(drag->location));
    highlight(choiceAt(drag->location, moves.dropReach));
}

void PowerBoard::endDrag() {
    player->cancel(kDragTimer);
    drag->ground->addChild(player.lock(), drag->z);
    player->setPosition(drag->home);
    drag.reset();
    highlight({});
}

void PowerBoard::highlight(std::optional<Choice> choice) {
    for (int i = 0; i < std::ssize(enemies); ++i)
        if (Node* const glow = enemies[i].glow)
            glow->setVisible(choice && choice->enemy == i);
}
