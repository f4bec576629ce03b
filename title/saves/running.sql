-- A mine that runs by itself: shaft 1, storage and warehouse at level 2, one creature, cash and gems to spare.
-- For the save of a game that has been started once; see README.md.

-- Creatures, goals and mine of an earlier game go.
DELETE FROM my_product;
DELETE FROM my_fighter;
DELETE FROM my_goal;
UPDATE idle_my_item SET item_my_level = iif(idle_item_id BETWEEN 3001 AND 3024, -1, 1), my_product_id = 0,
    box_cash = '0', box_cash_exp = '0', c2 = '0', c3 = '0', c4 = '0', c5 = '0';

UPDATE idle_my_item SET item_my_level = 2 WHERE idle_item_id IN (1001, 2001, 3001);
UPDATE idle_my_item SET item_my_level = 0 WHERE idle_item_id = 3002;
UPDATE idle_my_item SET my_product_id = 1 WHERE idle_item_id = 3001;
UPDATE idle_resources SET amount = '100000000', amount_exp = '0' WHERE resid = 1001;
UPDATE resources SET amount = 500 WHERE resid = 3;

INSERT INTO my_product (my_productid, productid, screenid, my_level)
    SELECT 1, 2808, min(screenid), 2 FROM screens;
INSERT INTO my_fighter (my_productid, productid, fighter_level, power, attack, defence, health, speed, ownership, team_info)
    VALUES (1, 2808, 2, 35, 15, 20, 81, 55, 1, '1,1,1;2,1,1');

-- The guide has nothing more to tell this player.
INSERT INTO my_goal (goal_id, goal_current_step, goal_status)
    SELECT value, 1, 3 FROM json_each('[1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14]');
